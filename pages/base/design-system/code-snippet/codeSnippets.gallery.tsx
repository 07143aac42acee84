/*
 * Shows one JSON text in a full snippet and in a small one without header, then a one-line snippet
 * embedded in a ringed card that draws the border around it.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoCodeSnippet } from "./SivoCodeSnippet.tsx"

/**
 * The note is much longer than the other lines, which gives `wrapLines` a line to break.
 */
const order = `{
  "dairy": "Solheim",
  "cheese": ["Fjellost", "Brunost"],
  "wheels": 24,
  "note": "Leave the soft ones in the cold room until the lorry of the harbour stalls has come."
}`

function Snippets() {
  return (
    <SivoFlex direction="column" gap={4}>
      <SivoCodeSnippet code={order} language="json" />
      <SivoCodeSnippet code={order} language="json" size="sm" hideHeader wrapLines />
      <div className="rounded-card-md ring-1 ring-default">
        <SivoCodeSnippet
          appearance="embedded"
          code="12 wheels packed"
          size="sm"
          hideHeader
          wrapLines
        />
      </div>
    </SivoFlex>
  )
}

export default { title: "Code snippets", examples: { Snippets } } satisfies GallerySection
