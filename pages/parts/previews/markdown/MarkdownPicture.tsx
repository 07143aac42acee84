import { ChatImage, type MarkdownElementProps } from "../../markdown/index.ts"

/** Nothing is loaded because somebody looks at a file: pictures from elsewhere are named. */
export function MarkdownPicture({ src, alt, title, ...props }: MarkdownElementProps<"img">) {
  const isInFile = src?.trim().startsWith("data:")
  return (
    <ChatImage {...props} src={isInFile ? src : undefined} alt={alt || src} title={title ?? src} />
  )
}
