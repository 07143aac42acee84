import { getDirection, LOCALES } from "#shared/i18n/locales.ts"
import { inventedLocale } from "./inventLanguage.ts"

const themes = ["light", "dark"] as const
const directions = ["ltr", "rtl"] as const
const locales = [...LOCALES, inventedLocale] as const

/** What the gallery shows. The address says it: `?theme=dark&locale=ar&section=buttons&example=Sizes`. */
export interface GalleryView {
  /** Without a theme every section stands there in both, side by side. */
  readonly theme: (typeof themes)[number] | null
  readonly locale: (typeof locales)[number]
  /** That of the language, unless somebody wants to see English written from the right. */
  readonly dir: (typeof directions)[number]
  /** Only this section. */
  readonly section: string | null
  /** Only this example of the section, with nothing around it. */
  readonly example: string | null
}

export function readGalleryView(search: string): GalleryView {
  const asked = new URLSearchParams(search)
  const locale = locales.find((known) => known === asked.get("locale")) ?? "en"
  return {
    locale,
    theme: themes.find((theme) => theme === asked.get("theme")) ?? null,
    dir: directions.find((dir) => dir === asked.get("dir")) ?? getDirection(locale),
    section: asked.get("section"),
    example: asked.get("example")
  }
}

export function addressOf(view: GalleryView): string {
  const given = Object.entries(view).filter((entry): entry is [string, string] => entry[1] !== null)
  return `?${new URLSearchParams(given).toString()}`
}
