/*
 * Changes the colors and fonts of a theme. Both schemes are checked in full before
 * updateThemeScheme gets either, and a missing one is left out of what it gets.
 */
import { type ThemeScheme, updateThemeScheme } from "../themeOperations.ts"
import type { CommandsOf } from "./Command.ts"
import { requireXmlText } from "./validators.ts"

export interface ThemeCommands {
  readonly updateThemeScheme: ThemeScheme
}

export const themeCommands: CommandsOf<ThemeCommands> = {
  updateThemeScheme(source, { colorScheme, fontScheme }) {
    if (!colorScheme && !fontScheme) {
      throw new Error("at least one color or font field must be provided")
    }
    const colors = Object.entries(colorScheme ?? {})
    // An empty color scheme is refused even when fonts come with it.
    if (colorScheme && colors.length === 0) {
      throw new Error("colorScheme must contain at least one color field")
    }
    for (const [slot, hex] of colors) {
      // Upper and lower case will both do, but no leading #: 1F497D and 1f497d pass, #1F497D and
      // FFF do not.
      if (!/^[\da-f]{6}$/i.test(hex))
        throw new Error(`colorScheme.${slot} must be a 6-digit hex color`)
    }
    for (const [name, typefaces] of Object.entries(fontScheme ?? {})) {
      for (const [script, typeface] of Object.entries(typefaces)) {
        requireAttribute(typeface, `fontScheme.${name}.${script}`)
      }
    }
    return updateThemeScheme(source, {
      ...(colorScheme && { colorScheme }),
      ...(fontScheme && { fontScheme })
    })
  }
}

/** Fonts have no line breaks in their names. */
function requireAttribute(value: string, field: string): void {
  // XML text may hold these, but in an attribute a parser turns them into spaces, and the name
  // would come back changed.
  if (/[\t\n\r]/.test(value)) {
    throw new Error(`${field} contains a character forbidden in an XML attribute`)
  }
  requireXmlText(value, field)
}
