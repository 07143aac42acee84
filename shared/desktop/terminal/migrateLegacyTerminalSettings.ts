import { Option, Schema } from "effect"
import { isRecord } from "../../helpers/values/isRecord.ts"
import { terminalFontSizes, terminalScrollback, terminalSettingsCodec } from "./terminalSettings.ts"

/** Colours used to be stored as numbers. */
const WHITE = 0xffffff

/** A palette as it is stored now: "#000000,#ff0000". What is no old palette stays as it is. */
export function migratePalette(value: unknown): unknown {
  return Array.isArray(value) && value.every(isColour) ? value.map(toHex).join(",") : value
}

/** The settings as earlier versions stored them, in the form of today; null when they are damaged. */
export function migrateLegacyTerminalSettings(
  value: unknown
): typeof terminalSettingsCodec.Encoded | null {
  if (!isRecord(value)) return null
  const { followAppTheme, fontSize, scrollback, shell, theme, ...others } = value
  if (followAppTheme !== undefined && typeof followAppTheme !== "boolean") return null
  const candidate = {
    ...others,
    ...(fontSize !== undefined && { fontSize: bringWithin(fontSize, terminalFontSizes) }),
    ...(scrollback !== undefined && { scrollback: bringWithin(scrollback, terminalScrollback) }),
    shell: shell ?? "",
    theme: followAppTheme === false ? migrateTheme(theme) : {}
  }
  return Schema.decodeUnknownOption(terminalSettingsCodec)(candidate).pipe(
    Option.map(Schema.encodeSync(terminalSettingsCodec)),
    Option.getOrNull
  )
}

/** Without the colours that were not set. */
function migrateTheme(theme: unknown): unknown {
  if (!isRecord(theme)) return theme ?? {}
  return Object.fromEntries(
    Object.entries(theme)
      .filter(([, colour]) => colour !== null && colour !== undefined)
      .map(([name, colour]) => [name, isColour(colour) ? toHex(colour) : migratePalette(colour)])
  )
}

function bringWithin(value: unknown, { smallest, largest }: typeof terminalFontSizes): unknown {
  if (typeof value !== "number") return value
  return Math.min(largest, Math.max(smallest, Math.round(value)))
}

const isColour = (value: unknown): value is number =>
  Number.isInteger(value) && Number(value) >= 0 && Number(value) <= WHITE

const toHex = (colour: number): string => `#${colour.toString(16).padStart(6, "0")}`
