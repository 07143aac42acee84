/*
 * Sorts an output's address into one of five kinds and gives each kind its icon. The scheme is
 * looked at before the extension, so an HTML page from a server is a "page" while an HTML file is
 * "code".
 */
import {
  IconFile,
  IconFileCode,
  IconGlobe,
  IconImage,
  IconTable,
  type IconComponent
} from "../../../base/design-system/index.ts"

export type OutputKind = "page" | "picture" | "table" | "code" | "file"

export const KIND_ICONS: Readonly<Record<OutputKind, IconComponent>> = {
  page: IconGlobe,
  picture: IconImage,
  table: IconTable,
  code: IconFileCode,
  file: IconFile
}

/**
 * Partial, so that a lookup may be undefined in the types too. It calls toKinds further up than
 * that stands, which works because function declarations are hoisted.
 */
const kindsByExtension: Readonly<Partial<Record<string, OutputKind>>> = {
  ...toKinds("picture", "png jpg jpeg gif webp avif svg bmp ico"),
  ...toKinds("table", "csv tsv xlsx ods"),
  ...toKinds(
    "code",
    "html htm json js ts tsx jsx py rs go java c cpp h css sh yml yaml toml xml sql"
  )
}

function toKinds(kind: OutputKind, extensions: string): Record<string, OutputKind> {
  return Object.fromEntries(extensions.split(" ").map((extension) => [extension, kind]))
}

export function outputKindOf({ protocol, pathname }: URL): OutputKind {
  if (protocol !== "file:") return "page"
  // Takes what follows the last dot of the last path segment: "/tmp/a.tar.GZ" gives "gz", and
  // "/tmp/README" gives no extension.
  const extension = /\.([^./]+)$/.exec(pathname)?.[1]?.toLowerCase() ?? ""
  // The own-property check keeps names that objects inherit, such as "constructor", from being
  // taken for an extension in the table.
  return (Object.hasOwn(kindsByExtension, extension) && kindsByExtension[extension]) || "file"
}
