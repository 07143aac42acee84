/*
 * Derives a TEXT class from the grid's own, which puts the format into the grid's terms and leaves
 * the formatting itself to the inherited calculation.
 */
import {
  ALL_IMPLEMENTED_FUNCTIONS,
  type BaseValueObject,
  StringValueObject
} from "@univerjs/engine-formula"
import { readAuthorsFormat } from "#engines/spreadsheet/index.ts"

const [Text] = ALL_IMPLEMENTED_FUNCTIONS.find(([, name]) => name === "TEXT")!

/** The grid reads formats in English alone: TEXT(A1,"TT.MM.JJJJ") would come to "TT.04.JJJJ". */
export function createTextFunction(locale: string): typeof Text {
  // In "de", 1.5 becomes "1,5", whose second character is the decimal sign. Latin digits keep that
  // position stable.
  const decimal = (1.5).toLocaleString(locale, { numberingSystem: "latn" }).charAt(1)
  const translate = (format: BaseValueObject): BaseValueObject => {
    const code = format.isString()
      ? readAuthorsFormat(String(format.getValue()), { locale, decimal })
      : null
    // A format that is no string, or has no translation, passes unchanged.
    return code === null ? format : StringValueObject.create(`[$-${locale}]${code}`)
  }
  return class extends Text {
    override calculate(text: BaseValueObject, format: BaseValueObject) {
      return super.calculate(
        text,
        format.isArray() ? format.mapValue(translate) : translate(format)
      )
    }
  }
}
