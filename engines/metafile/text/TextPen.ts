import type { DeviceFont } from "../fonts/DeviceFont.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { charactersOfGlyphs } from "./charactersOfGlyphs.ts"
import { costOfLetters } from "./drawGdiTextCall.ts"
import { symbolCharacters } from "./symbolCharacters.ts"

/** Writes in the paint and under the transform of a surface, from the left end of the baseline. */
export interface TextPen {
  width(text: string): number
  write(text: string, x: number, y: number): void
  writeGlyph(glyph: number, x: number, y: number): void
}

/** With the surface's own font. The family tells whether its codes are letters. */
export function surfacePen(ctx: DrawingSurface, family: string): TextPen {
  const shown = (characters: readonly string[]) =>
    (symbolCharacters(family, characters) ?? characters).join("")
  return {
    width: (text) => ctx.measureText(shown(Array.from(text))).width,
    write: (text, x, y) => ctx.fillText(shown(Array.from(text)), x, y),
    writeGlyph: (glyph, x, y) => ctx.fillText(shown(charactersOfGlyphs(family, [glyph])), x, y)
  }
}

/** With a font from the caller's files. */
export function fontPen(ctx: DrawingSurface, font: DeviceFont, budget: ConversionBudget): TextPen {
  const glyphsOf = (text: string) =>
    Array.from(text, (character) => font.glyphIndex(character.codePointAt(0)!))
  const fill = (glyphs: readonly number[], x: number, y: number) => {
    if (!budget.takePixels(costOfLetters(font, glyphs.length))) return
    let along = x
    ctx.beginPath()
    for (const glyph of glyphs) {
      font.trace(ctx, glyph, along, y, null)
      along += font.advance(glyph)
    }
    ctx.fill()
  }
  return {
    width: (text) => glyphsOf(text).reduce((width, glyph) => width + font.advance(glyph), 0),
    write: (text, x, y) => fill(glyphsOf(text), x, y),
    writeGlyph: (glyph, x, y) => fill([glyph], x, y)
  }
}
