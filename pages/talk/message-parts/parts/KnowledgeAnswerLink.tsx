/*
 * Draws a knowledge link as an anchor with a real address, while a plain click opens the document
 * through the message's context. Where knowledge may not be opened, only the words remain.
 */
import type { ReactNode } from "react"
import {
  getKnowledgeHref,
  toKnowledgeRoutePath,
  type KnowledgeLinkTarget
} from "../../../parts/knowledge/index.ts"
import { useCanOpenKnowledgeLinks } from "../../../parts/markdown/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { useNameKnowledgeFile } from "../citations/useNameKnowledgeFile.ts"
import { useOpenKnowledgeBaseFile } from "../citations/useOpenKnowledgeBaseFile.ts"

interface KnowledgeAnswerLinkProps {
  readonly url: string
  /** The document that it names. */
  readonly target: KnowledgeLinkTarget
  readonly children?: ReactNode
}

/** A document of the knowledge in the text of an answer. */
export function KnowledgeAnswerLink({ url, target, children }: KnowledgeAnswerLinkProps) {
  const openFile = useOpenKnowledgeBaseFile(useMessageContext())
  const nameFile = useNameKnowledgeFile()
  const canOpen = useCanOpenKnowledgeLinks()
  const { path } = target
  // "…/KNOWLEDGE.md#power" gives "power"; without a "#" it is empty, and the opener then gets no
  // hash key.
  const hash = url.split("#")[1] ?? ""
  if (!canOpen) return <span>{children}</span>
  return (
    <a
      href={getKnowledgeHref(toKnowledgeRoutePath(path), hash)}
      onClick={(event) => {
        // Keeps the browser from following the href, which would leave the page.
        event.preventDefault()
        openFile({ name: nameFile(target), path, ...(hash && { hash }) })
      }}
    >
      {children}
    </a>
  )
}
