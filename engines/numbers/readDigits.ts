export type DecimalSign = "." | ","

export interface ReadDigits {
  /** With a point and without thousands signs, as programs write it. */
  readonly plain: string
  /** What comes before fractions here, where the digits leave no doubt. */
  readonly decimalSign: DecimalSign | undefined
  /** What may part thousands or come before a fraction. */
  readonly doubtfulSign: DecimalSign | undefined
}

/**
 * Reads digits with what parts them: "1,234.5", "1.234,5", "1 234", "12,34,567". Nothing for dates and versions.
 * "1,234" and "1.234" leave a doubt: `decimalSign` decides, or else the point is one and the comma is none.
 */
export function readDigits(
  digits: string,
  decimalSign: DecimalSign | undefined
): ReadDigits | undefined {
  const parts = digits.split(/\D/)
  const signs: readonly string[] = digits.match(/\D/g) ?? []
  const last = signs.at(-1)
  const mayBeFraction = (last === "." || last === ",") && signs.indexOf(last) === signs.length - 1
  const isDoubtful = mayBeFraction && signs.length === 1 && arePartsOfThousands(parts)
  const isFraction = mayBeFraction && (!isDoubtful || last === (decimalSign ?? "."))
  const groups = isFraction ? parts.slice(0, -1) : parts
  const groupSigns = isFraction ? signs.slice(0, -1) : signs
  if (groups.length > 1 && !arePartsOfThousands(groups)) return undefined
  if (groupSigns.some((sign) => sign !== groupSigns[0])) return undefined
  return {
    plain: `${groups.join("") || "0"}.${isFraction ? parts.at(-1) : "0"}`,
    decimalSign: isDoubtful ? undefined : isFraction ? last : otherSign(groupSigns[0]),
    doubtfulSign: isDoubtful ? last : undefined
  }
}

/** Three digits each; in India only the last three stand together, before them two each. */
function arePartsOfThousands(parts: readonly string[]): boolean {
  const [first = "", ...rest] = parts
  const last = rest.pop()
  const size = rest[0]?.length === 2 ? 2 : 3
  const isFirst = /^[1-9]\d*$/.test(first) && first.length <= size
  return isFirst && last?.length === 3 && rest.every((part) => part.length === size)
}

/** What comes before fractions where this sign parts thousands. */
export const otherSign = (thousandsSign: string | undefined): DecimalSign | undefined =>
  thousandsSign === "," ? "." : thousandsSign === "." ? "," : undefined
