/** A served picture, or an empty place of its size until it is drawn. */
export function Picture({ src, size, className }: PictureProps) {
  return (
    <img className={className} src={src} alt="" width={size} height={size} draggable={false} />
  );
}

interface PictureProps {
  src: `/${string}`;
  size?: number;
  className?: string;
}
