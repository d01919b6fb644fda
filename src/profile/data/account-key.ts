/*
 * Keys an account by its token's subject, or by the token's last twelve characters when no subject
 * is found.
 */
import { tokenSubject } from "../../core/token-subject";

export const accountKeyOf = (token: string) => tokenSubject(token) ?? token.slice(-12);
