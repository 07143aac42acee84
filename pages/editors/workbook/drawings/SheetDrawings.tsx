import type { SpreadsheetImage, SpreadsheetTextBox } from "#engines/spreadsheet/index.ts"
import type { OpenLink } from "../links/WorkbookLink.tsx"
import type { DrawingLayout } from "../overlays/useDrawingLayout.ts"
import { PictureOverlay } from "./PictureOverlay.tsx"
import { TextBoxOverlay } from "./TextBoxOverlay.tsx"
import { useSpreadsheetImageSources } from "./useSpreadsheetImageSources.ts"

interface SheetDrawingsProps {
  /** Of the whole workbook, so that going from sheet to sheet makes no picture anew. */
  readonly images: readonly SpreadsheetImage[]
  readonly textBoxes: readonly SpreadsheetTextBox[]
  readonly sheetName: string
  readonly layout: DrawingLayout
  readonly onOpenLink: OpenLink
}

/** The pictures and text boxes of the sheet that somebody looks at. */
export function SheetDrawings({
  images,
  textBoxes,
  sheetName,
  layout,
  onOpenLink
}: SheetDrawingsProps) {
  const sources = useSpreadsheetImageSources(images)
  const common = { layout, onOpenLink }
  return (
    <>
      {images.map((image) => {
        const source = sources.get(image.imagePartPath)
        if (image.sheetName !== sheetName || source === undefined) return null
        return <PictureOverlay key={image.id} image={image} source={source} {...common} />
      })}
      {textBoxes
        .filter((textBox) => textBox.sheetName === sheetName)
        .map((textBox) => (
          <TextBoxOverlay key={textBox.id} textBox={textBox} {...common} />
        ))}
    </>
  )
}
