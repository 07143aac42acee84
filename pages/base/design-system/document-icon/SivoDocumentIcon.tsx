/*
 * Picks an icon for a document from its name, unless the caller says that it is a webpage, which
 * wins over any ending. The icon is hidden from assistive technology, so the name must be written
 * elsewhere.
 */
import { IconFile, IconFileChartBar, IconImage } from "../icons/files.tsx"
import { IconGlobe } from "../icons/objects.tsx"

export interface SivoDocumentIconProps {
  readonly name: string
  readonly isWebpage?: boolean | undefined
  /** In pixels. */
  readonly size?: number
}

const icons = { webpage: IconGlobe, picture: IconImage, table: IconFileChartBar, file: IconFile }

/** Tells by the ending of its name what a document is. */
export function SivoDocumentIcon({ name, isWebpage = false, size = 16 }: SivoDocumentIconProps) {
  const Icon = icons[isWebpage ? "webpage" : kindOf(name)]
  return <Icon aria-hidden size={size} className="shrink-0 text-muted" />
}

/**
 * "Report.XLSX" gives "xlsx" and so a table; "notes" or "a.txt" falls through to the plain file.
 */
function kindOf(name: string): keyof typeof icons {
  const extension = name.split(".").at(-1)?.toLowerCase() ?? ""
  if (/^(?:png|jpe?g|gif|webp|avif|bmp|ico)$/.test(extension)) return "picture"
  return /^(?:csv|xlsx?)$/.test(extension) ? "table" : "file"
}
