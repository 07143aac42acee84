/*
 * Sets how code and pictures are drawn in the answers of a session, and leaves the rest to the
 * components of any answer. Inline code is read as a reference to a file and, if it is one,
 * wrapped in a module link.
 */
import { useContext } from "react"
import { ModuleLink, useModuleLinkCommands } from "../../../parts/links/index.ts"
import {
  extractTextFromReactNode,
  FencedCodeContext,
  InsideLinkContext,
  MarkdownCode,
  type MarkdownComponents,
  type MarkdownElementProps
} from "../../../parts/markdown/index.ts"
import { answerMarkdownComponents } from "../../../talk/message-parts/index.ts"
import { inlineCodeFileHref } from "./fileReferences.ts"
import { SessionPicture } from "./SessionPicture.tsx"

/** Code that names a file of the session leads to it. */
function FileCode(props: MarkdownElementProps<"code">) {
  const isBlock = useContext(FencedCodeContext)
  const isInsideLink = useContext(InsideLinkContext)
  const canOpenFiles = useModuleLinkCommands()?.canOpenFiles ?? false
  const code = <MarkdownCode {...props} />
  // A fenced block is more than a name, and HTML allows no link inside another. The hooks stand
  // above this line because they have to run on every drawing.
  if (isBlock || isInsideLink || !canOpenFiles) return code
  const href = inlineCodeFileHref(extractTextFromReactNode(props.children))
  if (href === null) return code
  return (
    <ModuleLink href={href} source="chat_link">
      {code}
    </ModuleLink>
  )
}

/** Who draws what in the answers of a session. */
export const sessionMarkdownComponents: MarkdownComponents = {
  ...answerMarkdownComponents,
  code: FileCode,
  img: SessionPicture
}
