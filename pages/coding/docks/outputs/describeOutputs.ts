import { decodeEscapes, nameOfPath } from "#shared/desktop/links/index.ts"
import type { OutputKind } from "./outputKinds.tsx"

/** Something that a session has made or started, for people to look at. */
export interface OutputItem {
  readonly url: URL
  /** As the session called it last. */
  readonly label: string
  readonly kind: OutputKind
}

export interface OutputRow {
  readonly item: OutputItem
  readonly title: string
  readonly tooltip: string
  /** Tells it from another one with its title. */
  readonly detail: string | null
}

/** Rows of a list, each known from the others. */
export function describeSessionOutput(items: readonly OutputItem[]): readonly OutputRow[] {
  const rows = items.map((item) => ({ item, ...describeItem(item) }))
  const clashes = Map.groupBy(rows, clashKey)
  return rows.map((row) => {
    const { item, title, tooltip } = row
    const isAlone = clashes.get(clashKey(row))!.length === 1
    return { item, title, tooltip, detail: isAlone ? null : placeOf(row) }
  })
}

type DescribedItem = Omit<OutputRow, "detail">

const isFile = ({ url }: OutputItem): boolean => url.protocol === "file:"

const clashKey = ({ item, title }: DescribedItem): string => `${isFile(item)} ${title}`

const placeOf = ({ item, tooltip }: DescribedItem): string =>
  isFile(item) ? tooltip.slice(0, tooltip.lastIndexOf("/")) : item.url.host

export function describeItem(item: OutputItem): Pick<OutputRow, "title" | "tooltip"> {
  const { href, host, pathname } = item.url
  if (isFile(item)) {
    const path = decodeEscapes(pathname)
    return { title: nameOfPath(path), tooltip: path }
  }
  const label = item.label.trim()
  const isNamed = label !== "" && label !== href
  return { title: isNamed ? label : host + pathname.replace(/\/$/, ""), tooltip: href }
}
