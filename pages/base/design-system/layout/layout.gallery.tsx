/*
 * Shows the flex and grid containers in the gallery, each example laying out the same four boxes
 * with other props.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "./SivoFlex.tsx"
import { SivoGrid } from "./SivoGrid.tsx"

/**
 * The boxes are made once and shared; they carry keys because they are passed as an array.
 */
const boxes = ["One", "Two", "Three", "Four"].map((name) => (
  <div key={name} className="rounded-control bg-muted px-3 py-2 text-ui-sm">
    {name}
  </div>
))

function Row() {
  return (
    <SivoFlex gap={2} justifyContent="between" alignItems="center">
      {boxes}
    </SivoFlex>
  )
}

function Responsive() {
  return (
    <SivoFlex gap={2} direction={{ xs: "column", md: "row" }}>
      {boxes}
    </SivoFlex>
  )
}

/**
 * Mixes both forms of `columns`: a plain number under `xs` and a template under `md`.
 */
function Columns() {
  return (
    <SivoGrid gap={2} columns={{ xs: 2, md: "2fr 1fr 1fr" }}>
      {boxes}
    </SivoGrid>
  )
}

export default { title: "Layout", examples: { Row, Responsive, Columns } } satisfies GallerySection
