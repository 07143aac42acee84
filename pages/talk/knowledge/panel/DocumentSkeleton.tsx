/*
 * Placeholder for a document on its way: three headings with lines below, the last line of each
 * paragraph shorter, as in real text.
 */
import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** The heading's width as a part of the panel's. */
const paragraphs = [
  { heading: 0.4, lines: 3 },
  { heading: 0.55, lines: 4 },
  { heading: 0.3, lines: 2 }
]

/**
 * The width is also the key, so headings must differ; 0.4 becomes "40%".
 */
export const DocumentSkeleton = () => (
  <div aria-busy className="flex flex-col gap-6">
    {paragraphs.map(({ heading, lines }) => (
      <div key={heading} className="flex flex-col gap-2.5">
        <SivoSkeleton className="mb-1 h-5" style={{ width: `${heading * 100}%` }} />
        {Array.from({ length: lines }, (_, line) => (
          <SivoSkeleton key={line} className={line === lines - 1 ? "h-3.5 w-3/5" : "h-3.5"} />
        ))}
      </div>
    ))}
  </div>
)
