import { formatDateSection, isDateSection } from "./formatDateSection.ts"
import { formatNumberDigits } from "./formatNumberDigits.ts"
import { parseNumberFormatSection } from "./parseNumberFormatSection.ts"
import { splitNumberFormatSections } from "./splitNumberFormatSections.ts"

/** Spreadsheets allow 255. A longer one could fill the memory with zeros, label by label. */
const MAX_CODE_LENGTH = 1000

/**
 * A number as a spreadsheet's format code shows it: "#,##0.0" or "d mmm". Nothing for what it can't format;
 * the caller then shows a text of its own.
 */
export function formatNumberCode(
  value: number,
  formatCode: string,
  date1904 = false
): string | undefined {
  const code = formatCode.trim()
  if (!Number.isFinite(value) || code === "" || code.toLowerCase() === "general") return undefined
  if (code.length > MAX_CODE_LENGTH) return undefined
  const sections = splitNumberFormatSections(formatCode)
  if (sections.length > 4) return undefined
  const place = value < 0 && sections.length >= 2 ? 1 : value === 0 && sections.length >= 3 ? 2 : 0
  const sectionCode = sections[place]!
  if (isDateSection(sectionCode)) return formatDateSection(value, sectionCode, date1904)
  const section = parseNumberFormatSection(sectionCode)
  if (!section) return undefined
  const { number, percentCount, tokens } = section
  const scaled = (Math.abs(value) * 100 ** percentCount) / 1000 ** (number?.scale ?? 0)
  if (!Number.isFinite(scaled)) return undefined
  const digits = number ? formatNumberDigits(scaled, number) : ""
  const text = tokens.map((token) => token ?? digits).join("")
  const needsSign = value < 0 && place === 0 && number !== undefined && /[1-9]/.test(digits)
  return needsSign ? `-${text}` : text
}
