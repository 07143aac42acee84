import { createContext, useContext, useMemo, type ReactNode } from "react"
import type { Image } from "#engines/markdown/index.ts"
import {
  StreamingMarkdown,
  type MarkdownComponents,
  type MarkdownNodeProps
} from "../../../parts/markdown/index.ts"
import { DocumentPicture } from "./DocumentPicture.tsx"

interface DocumentPlace {
  /** The document that an address in it means. */
  readonly toPath: (address: string) => string | null
  readonly onOpenLink: (href: string, link: Element) => void
}

const DocumentPlaceContext = createContext<DocumentPlace>({
  toPath: () => null,
  onOpenLink: () => {}
})

interface GrowingDocumentProps extends DocumentPlace {
  readonly text: string
}

/** A document while a bot is writing it. It stands where it will stand in the editor. */
export function GrowingDocument({ toPath, text, onOpenLink }: GrowingDocumentProps) {
  const place = useMemo(() => ({ toPath, onOpenLink }), [toPath, onOpenLink])
  return (
    <DocumentPlaceContext value={place}>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <StreamingMarkdown className="mx-auto max-w-190 p-6" components={components}>
          {text}
        </StreamingMarkdown>
      </div>
    </DocumentPlaceContext>
  )
}

interface DocumentLinkProps {
  readonly href: string
  readonly children?: ReactNode
}

/** Its address leads to another document, or outside after a question: the browser must not follow it. */
function DocumentLink({ href, children }: DocumentLinkProps) {
  const { onOpenLink } = useContext(DocumentPlaceContext)
  return (
    <a
      role="button"
      tabIndex={0}
      onClick={({ currentTarget }) => onOpenLink(href, currentTarget)}
      onKeyDown={({ key, currentTarget }) => key === "Enter" && onOpenLink(href, currentTarget)}
    >
      {children}
    </a>
  )
}

function PictureBeside({ node: { url, alt } }: MarkdownNodeProps<Image>) {
  const { toPath } = useContext(DocumentPlaceContext)
  return <DocumentPicture path={toPath(url)} src={url} alt={alt} />
}

const components: MarkdownComponents = { a: DocumentLink, image: PictureBeside }
