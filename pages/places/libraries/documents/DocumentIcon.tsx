/*
 * Picks a small decorative icon for a document: web pages by their flag, everything else by the
 * ending of the name.
 */
import {
  IconFile,
  IconFileChartBar,
  IconGlobe,
  IconImage
} from "../../../base/design-system/index.ts"

export interface DocumentIconProps {
  readonly name: string
  readonly isWebpage?: boolean | undefined
}

const icons = { webpage: IconGlobe, picture: IconImage, table: IconFileChartBar, file: IconFile }

/** Tells by its ending what a document is. */
export function DocumentIcon({ name, isWebpage = false }: DocumentIconProps) {
  const Icon = icons[isWebpage ? "webpage" : kindOf(name)]
  return <Icon aria-hidden size={16} className="shrink-0 text-muted" />
}

function kindOf(name: string): keyof typeof icons {
  // "Photo.JPG" gives "jpg" and so a picture. A name without a dot is compared whole, and unlisted
  // endings fall back to the plain file icon.
  const extension = name.split(".").at(-1)?.toLowerCase() ?? ""
  if (/^(?:png|jpe?g|gif|webp|avif|bmp|ico)$/.test(extension)) return "picture"
  return extension === "csv" ? "table" : "file"
}
