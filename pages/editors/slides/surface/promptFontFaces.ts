import { FACE_VARIANTS, PRESENTATION_FONT_ASSETS } from "../../slides-presenter/index.ts"

/** Nobody on the page should get these fonts by their own names. */
export const promptFamily = (family: string): string => `presentation-prompt-${family}`

/** Rules for the families, one a line, as far as they ship with the app. */
export const promptFontFaces = (families: string): string =>
  [...new Set(families.split("\n"))]
    .flatMap((family) =>
      FACE_VARIANTS.flatMap(({ suffix, weight, style }) => {
        const asset = PRESENTATION_FONT_ASSETS.find(({ name }) => name === family + suffix)
        if (!asset) return []
        return `@font-face{font-family:"${promptFamily(family)}";src:url("${asset.url}");font-weight:${weight};font-style:${style};font-display:swap}`
      })
    )
    .join("\n")
