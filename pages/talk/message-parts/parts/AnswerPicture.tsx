import { useAuthenticatedImageProps } from "../../../parts/links/index.ts"
import { ChatImage, type MarkdownElementProps } from "../../../parts/markdown/index.ts"

/** A picture in the text of an answer, which may lie with the workspace's file service. */
export function AnswerPicture(props: MarkdownElementProps<"img">) {
  return <ChatImage {...props} {...useAuthenticatedImageProps(props.src)} />
}
