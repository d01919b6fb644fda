export interface SocialLink {
  label: string;
  url: string;
  brand?: "telegram" | "vk" | "youtube" | "instagram";
}

export interface HomeFooterProps {
  showSupport: boolean;
  socialLinks: SocialLink[];
  /** Of the sheet with the links. */
  socialTitle: string;
  socialOpen: boolean;
  onSocialOpenChange: (open: boolean) => void;
  onSupport: () => void;
  onOpenLink: (url: string) => void;
}

export function HomeFooter(_props: HomeFooterProps) {
  return null;
}
