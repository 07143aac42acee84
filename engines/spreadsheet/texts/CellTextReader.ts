import { readFontProperty, type SpreadsheetFont } from "../styles/SpreadsheetFont.ts"
import type { XmlScan } from "../xml/XmlScan.ts"
import type { CellText, TextRun } from "./CellText.ts"
import { decodeText } from "./decodeText.ts"

/** Reads what stands in a shared text, or in a cell that has its own: `t`, or `r` with a font each. */
export class CellTextReader {
  #plainText = ""
  #runs: TextRun[] | undefined
  #currentRun: { text: string; font?: SpreadsheetFont } | undefined
  /** How a text is pronounced stands beside it, and isn't shown. */
  #insidePhoneticRun = false
  #isText = false

  start(): void {
    this.#plainText = ""
    this.#runs = undefined
    this.#currentRun = undefined
    this.#insidePhoneticRun = false
    this.#isText = false
  }

  open(scan: XmlScan): void {
    switch (scan.localName) {
      case "t":
        this.#isText = !this.#insidePhoneticRun
        return
      case "r":
        this.#currentRun = { text: "" }
        return
      case "rPr":
        if (this.#currentRun) this.#currentRun.font = {}
        return
      case "rPh":
        this.#insidePhoneticRun = true
        return
      default: {
        const run = this.#currentRun
        if (run?.font) run.font = { ...run.font, ...readFontProperty(scan) }
      }
    }
  }

  text(scan: XmlScan): void {
    if (!this.#isText) return
    if (this.#currentRun) this.#currentRun.text += scan.text()
    else this.#plainText += scan.text()
  }

  close(localName: string): void {
    if (localName === "t") this.#isText = false
    else if (localName === "rPh") this.#insidePhoneticRun = false
    else if (localName === "r" && this.#currentRun) {
      const { text, font } = this.#currentRun
      if (text !== "") (this.#runs ??= []).push({ text: decodeText(text), ...(font && { font }) })
      this.#currentRun = undefined
    }
  }

  /** Rich only where a run has a font. */
  finish(): CellText {
    const runs = this.#runs
    if (!runs) return decodeText(this.#plainText)
    if (runs.every(({ font }) => !font)) return runs.map(({ text }) => text).join("")
    return { runs }
  }
}
