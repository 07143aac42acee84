import { useState, type ReactNode } from "react"
import { TableOfContents, TableOfContentsProvider } from "../../../parts/markdown/index.ts"

/** The text of a document. On a wide page its headings stand in the margin, and stay while it is read. */
export function TextWithContents({ children }: { readonly children: ReactNode }) {
  const [text, setText] = useState<Element | null>(null)
  return (
    <TableOfContentsProvider>
      <div className="relative">
        <div ref={setText}>{children}</div>
        <div className="absolute inset-y-0 start-[calc(100%+32px)] hidden w-44 select-none @min-[1040px]/page:block">
          <div className="sticky top-6 -m-1 max-h-[80vh] overflow-y-auto p-1">
            <TableOfContents container={text} />
          </div>
        </div>
      </div>
    </TableOfContentsProvider>
  )
}
