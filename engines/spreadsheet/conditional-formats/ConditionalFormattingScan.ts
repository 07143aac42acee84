/*
 * Collects the conditional formats of a worksheet from a stream of open, text and close events.
 * What is open at the moment stands in the current fields of one shared reading, and these decide
 * where the next event goes. Rules of an older block are finished when they close. Those of a
 * newer block wait in x14Rules until their block closes, because their ranges come behind them.
 * There, a rule that an older one has named is dropped, so the older list has to be read before
 * the newer one.
 */
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { readSpreadsheetColor } from "../colours/readSpreadsheetColor.ts"
import { isSpreadsheetMlNamespace } from "../package/spreadsheetNamespaces.ts"
import type { XlsxReadLimits, XlsxReadTotals } from "../snapshot/XlsxReadLimits.ts"
import { StylesReader } from "../styles/readStyles.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { XmlScan, XmlScanHandler } from "../xml/XmlScan.ts"
import { appendConditionalFormattingText } from "./appendConditionalFormattingText.ts"
import type { ConditionalFormattingRule } from "./ConditionalFormattingRule.ts"
import { readConditionalFormattingRanges } from "./readConditionalFormattingRanges.ts"
import {
  createConditionalFormattingReading,
  type XlsxConditionalFormattingReading
} from "./XlsxConditionalFormattingReading.ts"

/**
 * Takes the elements of a worksheet in which conditional formats stand. Newer programs write a second list behind the
 * older one: some of its rules say more about an older rule, which names them, and others stand there alone. Both
 * lists have the same elements, but the newer one writes as text what the older one has in attributes.
 */
export class ConditionalFormattingScan implements XmlScanHandler {
  readonly reading: XlsxConditionalFormattingReading = createConditionalFormattingReading()
  readonly #limits: XlsxReadLimits
  readonly #totals: XlsxReadTotals
  /**
   * Of the latest element at depth 2. A style is read with this one, not with the namespace of its
   * own dxf element.
   */
  #namespaceUri = ""

  constructor(limits: XlsxReadLimits, totals: XlsxReadTotals) {
    this.#limits = limits
    this.#totals = totals
  }

  open(scan: XmlScan): void {
    const { reading } = this
    if (scan.depth === 2) this.#namespaceUri = scan.namespaceUri
    // The order of these branches matters. An open style comes first, or the colour of its font
    // would land among the colours of the rule. A dxf is tested before the open rule, since
    // openInRule doesn't know it.
    if (reading.currentStyle) reading.currentStyle.open(scan)
    else if (scan.localName === "dxf") this.#openStyle(scan)
    else if (reading.currentRule) openInRule(reading, scan)
    else if (scan.localName === "cfRule" && reading.currentRanges) this.#openRule(scan)
    else if (scan.localName === "sqref" && reading.currentRanges) reading.currentX14Ranges = ""
    else if (scan.localName === "conditionalFormatting") {
      // A newer block has no such attribute. Its empty list still counts as an open block, so that
      // its rules and its sqref element are taken.
      reading.currentRanges = isSpreadsheetMlNamespace(scan.namespaceUri)
        ? this.#readRanges(scan.attribute("sqref") ?? "")
        : []
    }
  }

  text(scan: XmlScan): void {
    const { reading } = this
    // Text may come in several pieces, so it is gathered here and read as ranges when the element
    // closes.
    if (reading.currentX14Ranges !== undefined) reading.currentX14Ranges += scan.text()
    else if (reading.currentRule) {
      appendConditionalFormattingText(reading, scan.text(), this.#limits, this.#totals)
    }
  }

  close(scan: XmlScan): void {
    const { reading } = this
    // These ranges replace the empty list from the start of the block, in time for its close to
    // hand them to the waiting rules.
    if (reading.currentX14Ranges !== undefined) {
      reading.currentRanges = this.#readRanges(reading.currentX14Ranges)
      reading.currentX14Ranges = undefined
    } else if (reading.currentStyle && scan.localName !== "dxf") reading.currentStyle.close(scan)
    else closeConditionalFormattingElement(reading, scan)
  }

  #openRule(scan: XmlScan): void {
    const { rules, x14Rules, issues, currentRanges } = this.reading
    // What is wrong with its ranges was said before.
    if (currentRanges?.length === 0 && isSpreadsheetMlNamespace(scan.namespaceUri)) return
    // One limit serves for ranges and rules alike. The waiting rules of the open newer block
    // count, too.
    if (rules.length + x14Rules.length < this.#limits.maximumConditionalFormattingRanges) {
      openRule(this.reading, scan)
    } else {
      issues.push("conditional_formatting_limit_exceeded")
    }
  }

  #openStyle(scan: XmlScan): void {
    const { reading } = this
    if (!reading.currentRule) return
    // The rule gets its style at once, while the reader goes on taking the elements within.
    // Closing the dxf merely drops the reader.
    reading.currentStyle = new StylesReader(this.#namespaceUri)
    reading.currentRule.style = reading.currentStyle.openDifferentialStyle(scan)
  }

  #readRanges(sqref: string): readonly SpreadsheetRange[] {
    return readConditionalFormattingRanges(this.reading, sqref, this.#limits, this.#totals)
  }
}

/**
 * Missing attributes get their defaults here: a rule without a priority goes behind every number,
 * a rank is 10, and aboveAverage is true unless the file denies it. A newer rule starts with the
 * empty ranges of its block.
 */
function openRule(reading: XlsxConditionalFormattingReading, scan: XmlScan): void {
  const flag = (name: string): boolean => parseXmlBoolean(scan.attribute(name)) ?? false
  const rule: ConditionalFormattingRule = {
    type: scan.attribute("type") ?? "",
    priority: Number(scan.attribute("priority") ?? Infinity),
    stopIfTrue: flag("stopIfTrue"),
    ranges: reading.currentRanges ?? [],
    formulae: [],
    formulaTextCodeUnits: 0,
    formulaTooLong: false,
    operator: scan.attribute("operator"),
    text: scan.attribute("text"),
    timePeriod: scan.attribute("timePeriod"),
    rank: scan.wholeAttribute("rank") ?? 10,
    percent: flag("percent"),
    bottom: flag("bottom"),
    aboveAverage: parseXmlBoolean(scan.attribute("aboveAverage")) ?? true,
    equalAverage: flag("equalAverage"),
    stdDev: scan.wholeAttribute("stdDev") ?? 0,
    styleIndex: scan.wholeAttribute("dxfId"),
    values: [],
    colors: [],
    showValue: true,
    iconSet: "3TrafficLights1",
    isReversed: false,
    icons: []
  }
  reading.currentRule = rule
  if (isSpreadsheetMlNamespace(scan.namespaceUri)) return
  const id = scan.attribute("id") ?? ""
  // A newer rule carries its own id as an attribute. An older one gets the id of its partner
  // later, from the text of an id element, so both can be matched by extensionId.
  rule.extensionId = id
  if (rule.type !== "dataBar") return
  // The extension shares the array of the rule, so each cfvo that is pushed to the rule is a value
  // of the extension as well.
  reading.currentDataBarExtension = {
    id,
    gradient: true,
    negativeSameAsPositive: false,
    values: rule.values
  }
}

function openInRule(reading: XlsxConditionalFormattingReading, scan: XmlScan): void {
  const rule = reading.currentRule!
  switch (scan.localName) {
    case "formula":
    case "f":
      // The new length less one is the place of the formula just begun: 0 for the first.
      reading.currentFormulaIndex = rule.formulae.push("") - 1
      return
    case "id":
      reading.currentX14RuleId = ""
      return
    case "cfvo": {
      const value = scan.attribute("val")
      reading.currentValue = {
        type: scan.attribute("type") ?? "",
        ...(value !== undefined && { value }),
        isInclusive: parseXmlBoolean(scan.attribute("gte")) ?? true
      }
      rule.values.push(reading.currentValue)
      return
    }
    case "color":
    case "fillColor":
      // A colour that names nothing still takes its place, or those behind it would move up and no
      // longer fit their values.
      rule.colors.push(readSpreadsheetColor(scan) ?? {})
      return
    case "iconSet":
      rule.iconSet = scan.attribute("iconSet") ?? rule.iconSet
      rule.isReversed = parseXmlBoolean(scan.attribute("reverse")) ?? false
      rule.showValue = parseXmlBoolean(scan.attribute("showValue")) ?? true
      return
    case "cfIcon":
      rule.icons.push({
        iconSet: scan.attribute("iconSet") ?? "",
        iconId: scan.wholeAttribute("iconId") ?? 0
      })
      return
    case "dataBar":
      rule.showValue = parseXmlBoolean(scan.attribute("showValue")) ?? true
      readDataBarExtensionElement(reading, scan)
      return
    case "negativeFillColor":
      readDataBarExtensionElement(reading, scan)
  }
}

function readDataBarExtensionElement(
  { currentDataBarExtension: extension }: XlsxConditionalFormattingReading,
  scan: XmlScan
): void {
  // There is an extension only within a newer dataBar rule. For an older one nothing happens here.
  if (!extension) return
  if (scan.localName === "dataBar") {
    extension.gradient = parseXmlBoolean(scan.attribute("gradient")) ?? true
    extension.negativeSameAsPositive =
      parseXmlBoolean(scan.attribute("negativeBarColorSameAsPositive")) ?? false
  } else {
    extension.negativeColor = readSpreadsheetColor(scan) ?? {}
  }
}

function closeConditionalFormattingElement(
  reading: XlsxConditionalFormattingReading,
  { localName, namespaceUri }: XmlScan
): void {
  const { currentRule: rule, currentX14RuleId: id, currentDataBarExtension: extension } = reading
  const isExtension = !isSpreadsheetMlNamespace(namespaceUri)
  // This comes before the names, as the element that closes while an id is gathered ends that id.
  // Blanks around it are cut, so " {1} " matches the newer rule with the id "{1}".
  if (id !== undefined) {
    reading.x14RuleIds.add(id.trim())
    if (rule) rule.extensionId = id.trim()
    reading.currentX14RuleId = undefined
    return
  }
  switch (localName) {
    case "dxf":
      reading.currentStyle = undefined
      return
    case "formula":
    case "f":
      // Within a cfvo the formula is the value, not one of the rule's own. With <xm:f>90</xm:f>
      // the formulae go from ["90"] back to [], and the value becomes "90". Its length stays
      // counted towards the limits.
      if (rule && reading.currentValue) reading.currentValue.value = rule.formulae.pop() ?? ""
      reading.currentFormulaIndex = undefined
      return
    case "cfvo":
      reading.currentValue = undefined
      return
    case "cfRule":
      if (extension) reading.dataBarExtensions.set(extension.id, extension)
      reading.currentDataBarExtension = undefined
      // An older rule is complete now, while a newer one still lacks its ranges.
      if (rule) (isExtension ? reading.x14Rules : reading.rules).push(rule)
      reading.currentRule = undefined
      return
    case "conditionalFormatting":
      // Emptying the list while going through it keeps these rules out of the next block. For an
      // older block it is empty anyway.
      for (const x14Rule of reading.x14Rules.splice(0)) {
        // An older rule speaks for this one. What it says of bars was already kept in
        // dataBarExtensions.
        if (reading.x14RuleIds.has(x14Rule.extensionId ?? "")) continue
        x14Rule.ranges = reading.currentRanges ?? []
        reading.rules.push(x14Rule)
      }
      reading.currentRanges = undefined
  }
}
