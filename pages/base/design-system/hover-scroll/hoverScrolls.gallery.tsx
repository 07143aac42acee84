/*
 * Gallery example of labels in a narrow column: one that fits and stays still, one cut off in
 * left-to-right text and one in right-to-left text.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { HoverScrollLabel } from "./HoverScrollLabel.tsx"

const labels = [
  "Short",
  "Cheese of the week for the stalls at the harbour and the market",
  "أسعار الحليب في هذا الأسبوع مقارنة بأسعار العام الماضي"
]

function Labels() {
  return (
    <SivoFlex direction="column" gap={2} alignItems="start" className="w-50">
      {labels.map((label) => (
        <HoverScrollLabel key={label} label={label} />
      ))}
    </SivoFlex>
  )
}

export default { title: "Hover scroll", examples: { Labels } } satisfies GallerySection
