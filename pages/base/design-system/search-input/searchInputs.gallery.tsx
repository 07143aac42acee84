/*
 * Shows the search field empty, filled and searching. The three share one state, but the first
 * always displays an empty value: typing there changes the other two, while it keeps its
 * placeholder and gets no button for clearing.
 */
import { useState } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { PageSearchInput } from "./PageSearchInput.tsx"

function States() {
  const [value, setValue] = useState("fjell")
  return (
    <SivoFlex direction="column" gap={3} className="max-w-70">
      <PageSearchInput
        aria-label="Search cheeses"
        placeholder="Search cheeses"
        value=""
        onValueChange={setValue}
      />
      <PageSearchInput aria-label="Search routes" value={value} onValueChange={setValue} />
      <PageSearchInput
        aria-label="Search stalls"
        value={value}
        onValueChange={setValue}
        isSearching
      />
    </SivoFlex>
  )
}

export default { title: "Search inputs", examples: { States } } satisfies GallerySection
