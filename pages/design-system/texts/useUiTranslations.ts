import texts from "#shared/design-system/en.json"

type Tree = { readonly [segment: string]: string | Tree }

/** Dotted paths to the texts below a point of the catalogue. */
type TextKey<Point> = {
  [Segment in keyof Point & string]: Point[Segment] extends string
    ? Segment
    : `${Segment}.${TextKey<Point[Segment]>}`
}[keyof Point & string]

/** Dotted paths to the groups of the catalogue, such as "Ui.components.toast". */
type Namespace<Point> = {
  [Segment in keyof Point & string]: Point[Segment] extends string
    ? never
    : Segment | `${Segment}.${Namespace<Point[Segment]>}`
}[keyof Point & string]

type PointAt<Point, Path> = Path extends `${infer Segment}.${infer Rest}`
  ? PointAt<Point[Segment & keyof Point], Rest>
  : Point[Path & keyof Point]

export type UiTranslator<Key extends string = string> = (
  key: Key,
  values?: Readonly<Record<string, string | number>>
) => string

/**
 * The texts that components show by themselves, such as the name of a close button. `values` fill
 * the places in braces: `t("ranges.xDaysAgo", { days: 3 })`.
 */
export function useUiTranslations<const Path extends Namespace<typeof texts>>(
  namespace: Path
): UiTranslator<TextKey<PointAt<typeof texts, Path>>> {
  return translatorOf(namespace)
}

const translators = new Map<string, UiTranslator>()

function translatorOf(namespace: string): UiTranslator {
  const known = translators.get(namespace)
  if (known) return known
  const translate: UiTranslator = (key, values = {}) => {
    const path = `${namespace}.${key}`
    const text = path
      .split(".")
      .reduce<string | Tree | undefined>(
        (point, segment) => (typeof point === "object" ? point[segment] : undefined),
        texts
      )
    if (typeof text !== "string") return path
    return text.replace(/\{(\w+)\}/g, (place, name: string) => String(values[name] ?? place))
  }
  translators.set(namespace, translate)
  return translate
}
