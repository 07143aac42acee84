/*
 * Maps a document's category to an icon. The keys mix MIME types with plain names and must match
 * exactly, so "Code" would miss; a missing, empty or unknown category gets the plain file icon.
 */
import {
  IconAtom,
  IconCode,
  IconFile,
  IconGlobePointer,
  IconPresentation,
  IconSquareLayoutGrid5,
  IconSquareTimeline,
  IconTable,
  IconTypeScale,
  type IconComponent
} from "../../../base/design-system/index.ts"

const icons: Partial<Record<string, IconComponent>> = {
  "text/markdown": IconTypeScale,
  "image/svg+xml": IconGlobePointer,
  "text/html": IconCode,
  react: IconAtom,
  code: IconCode,
  mermaid: IconSquareTimeline,
  slides: IconPresentation,
  presentation: IconPresentation,
  spreadsheet: IconTable,
  table: IconSquareLayoutGrid5
}

/** The icon of a kind of document. */
export const getCanvaCategoryIcon = (category: string | undefined): IconComponent =>
  (category && icons[category]) || IconFile
