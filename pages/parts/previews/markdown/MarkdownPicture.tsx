import { useSignedLocalFileUrl } from "../../links/index.ts"
import { ChatImage, type MarkdownElementProps } from "../../markdown/index.ts"
import { usePicturePath } from "./usePicturePath.ts"

/** A picture that is in the document or beside it. Those from elsewhere are only named: looking loads nothing. */
export function MarkdownPicture({ src, alt, title, ...props }: MarkdownElementProps<"img">) {
  const beside = useSignedLocalFileUrl(usePicturePath(src))
  const shown = src?.trim().startsWith("data:") ? src : beside
  return <ChatImage {...props} src={shown} alt={alt || src} title={title ?? src} />
}
