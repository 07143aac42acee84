import { useContext } from "react"
import { fileResourceHref } from "#shared/desktop/links/index.ts"
import {
  imageFileName,
  ModuleLink,
  useModuleLinkCommands,
  useSignedLocalFileUrl
} from "../../../parts/links/index.ts"
import {
  ChatImage,
  InsideLinkContext,
  type MarkdownElementProps
} from "../../../parts/markdown/index.ts"
import { AnswerPicture } from "../../../talk/message-parts/index.ts"
import { findPicture } from "./fileReferences.ts"

type PictureProps = MarkdownElementProps<"img">

/** A picture among the files of a session is shown, and leads to its file. Others are as in any answer. */
export function SessionPicture(props: PictureProps) {
  const commands = useModuleLinkCommands()
  const path = commands?.canOpenFiles ? findPicture(props.src, commands.workspace) : null
  return path === null ? <AnswerPicture {...props} /> : <FilePicture {...props} path={path} />
}

function FilePicture({ path, ...props }: PictureProps & { readonly path: string }) {
  const src = useSignedLocalFileUrl(path)
  const isInsideLink = useContext(InsideLinkContext)
  // A file that has gone is named.
  const picture = <ChatImage {...props} src={src} alt={props.alt || imageFileName(path)} />
  if (isInsideLink) return picture
  return (
    <ModuleLink href={fileResourceHref(path) ?? path} source="chat_link">
      {picture}
    </ModuleLink>
  )
}
