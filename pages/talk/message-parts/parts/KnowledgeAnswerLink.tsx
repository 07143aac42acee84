import type { ReactNode } from "react"
import {
  getKnowledgeBaseFileName,
  getKnowledgeHref,
  toKnowledgeRoutePath
} from "../../../parts/knowledge/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { useOpenKnowledgeBaseFile } from "../citations/useOpenKnowledgeBaseFile.ts"

interface KnowledgeAnswerLinkProps {
  readonly url: string
  /** Of the document that it names. */
  readonly path: string
  readonly children?: ReactNode
}

/** A document of the knowledge in the text of an answer. */
export function KnowledgeAnswerLink({ url, path, children }: KnowledgeAnswerLinkProps) {
  const openFile = useOpenKnowledgeBaseFile(useMessageContext())
  const hash = url.split("#")[1] ?? ""
  return (
    <a
      href={getKnowledgeHref(toKnowledgeRoutePath(path), hash)}
      onClick={(event) => {
        event.preventDefault()
        openFile({ name: getKnowledgeBaseFileName(path), path, ...(hash && { hash }) })
      }}
    >
      {children}
    </a>
  )
}
