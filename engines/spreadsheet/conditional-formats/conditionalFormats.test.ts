/*
 * Writes small workbooks, sends them through the validation of the package and the projection for
 * the grid, and compares the rules and issues that arrive for the first sheet. The first group
 * shows what each kind of rule becomes, the second how newer blocks extend older rules or stand
 * alone, and the third that broken or excessive rules cost no more than themselves and leave an
 * issue behind. Small helpers put the XML together, so that a case names just what matters to it.
 */
import { describe, expect, it } from "vitest"
import { writeWorkbook } from "../fixtures/writeWorkbook.ts"
import { validateXlsxPackage } from "../package/validateXlsxPackage.ts"
import { createSpreadsheetUniverPreviewProjection } from "../projection/createSpreadsheetUniverPreviewProjection.ts"
import { XLSX_READ_LIMITS, type XlsxReadLimits } from "../snapshot/XlsxReadLimits.ts"

/**
 * Style 0 turns bold off, asks for the General format and has a solid fill with nothing but a
 * background. Style 1 has a pattern that isn't solid, so no colour comes of it.
 */
const styles = `<dxfs><dxf><font><b val="0"/><color rgb="FF9C0006"/></font><numFmt numFmtId="164" formatCode="General"/><fill><patternFill patternType="solid"><bgColor rgb="FFFFC7CE"/></patternFill></fill></dxf><dxf><fill><patternFill patternType="gray125"><bgColor rgb="FF00FF00"/></patternFill></fill></dxf></dxfs>`
const X14 =
  'xmlns:x14="http://schemas.microsoft.com/office/spreadsheetml/2009/9/main" xmlns:xm="http://schemas.microsoft.com/office/excel/2006/main"'

/** What the grid gets of the first sheet, whose elements behind its cells are given. */
async function read(xml: string, limits: Partial<XlsxReadLimits> = {}) {
  // The given elements stand behind empty sheet data, so no case depends on what cells contain.
  const bytes = writeWorkbook({ sheets: [{ xml: `<sheetData/>${xml}` }, {}], styles })
  const { projections } = await validateXlsxPackage(bytes, {
    projections: {
      univer: createSpreadsheetUniverPreviewProjection("Book", {
        limits: { ...XLSX_READ_LIMITS, ...limits }
      })
    },
    extensions: {}
  })
  // Other limits keep their usual values, so a case names only the one it lowers.
  return projections.univer.worksheets[0]!.conditionalFormatting
}
const block = (sqref: string, rules: string): string =>
  `<conditionalFormatting sqref="${sqref}">${rules}</conditionalFormatting>`
const rule = (attributes: string, content = ""): string =>
  `<cfRule ${attributes}>${content}</cfRule>`
const formula = (text: string): string => `<formula>${text}</formula>`

describe("rules of a file become the grid's", () => {
  // The block is C2:C9, so the formulas speak of C2. Two plain numbers become a number rule, with
  // 2.5E1 read as 25, while a reference such as $A$1 makes it a formula. An asterisk in the text
  // leads to the file's own formula instead of a text rule. The file lists icons from the lowest
  // value up, the grid from the highest down: 7 comes first, and its gte="0" makes it greaterThan
  // instead of greaterThanOrEqual.
  it.each([
    {
      when: "a cell is compared",
      xml: rule('type="cellIs" operator="notBetween"', formula("1") + formula("$A$1")),
      becomes: { subType: "formula", value: "=NOT(AND(C2>=1,C2<=$A$1))" }
    },
    {
      when: "a cell is compared with numbers",
      xml: rule('type="cellIs" operator="between"', formula("-1") + formula("2.5E1")),
      becomes: { subType: "number", operator: "between", value: [-1, 25] }
    },
    {
      when: "a formula asks for its own row",
      xml: rule('type="expression"', formula("MOD(ROW(),2)=0")),
      becomes: { subType: "formula", value: "=MOD(ROW(C2),2)=0" }
    },
    {
      when: "a text is looked for",
      xml: rule('type="beginsWith" operator="beginsWith" text="Ab"', formula('LEFT(C2,2)="Ab"')),
      becomes: { subType: "text", operator: "beginsWith", value: "Ab" }
    },
    {
      when: "any text may stand between",
      xml: rule('type="containsText" text="a*b"', formula('NOT(ISERROR(SEARCH("a*b",C2)))')),
      becomes: { subType: "formula", value: '=NOT(ISERROR(SEARCH("a*b",C2)))' }
    },
    {
      when: "the least of all count",
      xml: rule('type="top10" rank="3" bottom="1"'),
      becomes: { subType: "rank", isBottom: true, isPercent: false, value: 3 }
    },
    {
      when: "a cell lies far above the others",
      xml: rule('type="aboveAverage" stdDev="2"'),
      becomes: {
        subType: "formula",
        value: "=AND(ISNUMBER(C2),C2>AVERAGE($C$2:$C$9)+2*STDEVP($C$2:$C$9))"
      }
    },
    {
      when: "the highest of a scale may lie below zero",
      xml: rule(
        'type="colorScale"',
        '<colorScale><cfvo type="min"/><cfvo type="max"/><color rgb="FFFF0000"/><color rgb="FF00FF00"/></colorScale>'
      ),
      becomes: {
        config: [
          { index: 0, color: "#FF0000", value: { type: "min" } },
          { index: 1, color: "#00FF00", value: { type: "percentile", value: 100 } }
        ]
      }
    },
    {
      when: "icons are counted from the other end",
      xml: rule(
        'type="iconSet"',
        '<iconSet iconSet="3Arrows" showValue="0"><cfvo type="percent" val="0"/><cfvo type="percent" val="33"/><cfvo type="num" val="7" gte="0"/></iconSet>'
      ),
      becomes: {
        isShowValue: false,
        config: [
          { operator: "greaterThan", value: { type: "num", value: 7 }, iconId: "0" },
          { operator: "greaterThanOrEqual", value: { value: 33 }, iconId: "1" },
          { operator: "greaterThanOrEqual", value: { value: 0 }, iconId: "2" }
        ]
      }
    }
  ])("when $when", async ({ xml, becomes }) => {
    const { rules, issues } = await read(block("C2:C9", xml))
    // Rows and columns count from 0 here, so C2:C9 is rows 1 to 8 of column 2. Only the named
    // fields are compared, but the list must hold exactly one rule.
    expect(rules).toMatchObject([
      { ranges: [{ startRow: 1, startColumn: 2, endRow: 8, endColumn: 2 }], rule: becomes }
    ])
    // A rule that names no style isn't reported as lacking one.
    expect(issues).toEqual([])
  })

  it("in their order, with styles that take back what a cell has", async () => {
    // The file has the priorities 2, 1 and 3, and the rules have to come out as 1, 2 and 3.
    const { rules, issues } = await read(
      block("A1", rule('type="expression" priority="2" dxfId="1"', formula("A1"))) +
        block(
          "A1",
          rule('type="expression" priority="1" dxfId="0" stopIfTrue="1"', formula("A1"))
        ) +
        block("A1", rule('type="expression" priority="3" dxfId="7"', formula("A1")))
    )
    // The zero for bold is written out, because leaving it away would let the bold of the cell
    // stand. The fill takes its background, as a solid one without a foreground has nothing else.
    const takenBack = {
      bl: 0,
      cl: { rgb: "#9C0006" },
      bg: { rgb: "#FFC7CE" },
      n: { pattern: "General" }
    }
    expect(
      rules.map(({ stopIfTrue, rule }) => [stopIfTrue, "style" in rule && rule.style])
    ).toEqual([
      [true, takenBack],
      [false, {}],
      [false, {}]
    ])
    // This comes from style 7, which the workbook lacks. Style 1 exists, so its empty result is no
    // issue.
    expect(issues).toEqual(["conditional_formatting_missing_style"])
  })

  it("for the first of several ranges, wherever the file begins to count", async () => {
    // The formula is written for B2, the upper left corner of both ranges together, though B2 lies
    // in neither. The grid counts from E2, so B moves three columns on to E, while $A stays where
    // it is.
    const { rules } = await read(block("E2:E9 B5:B9", rule('type="expression"', formula("B2>$A2"))))
    expect(rules).toMatchObject([{ rule: { value: "=E2>$A2" } }])
  })
})

describe("what newer programs add", () => {
  // The blanks around {1} have to be cut, or the newer rule with that id wouldn't be found.
  const older = rule(
    'type="dataBar" priority="1"',
    `<dataBar><cfvo type="min"/><cfvo type="max"/><color rgb="FF638EC6"/></dataBar><extLst><ext ${X14}><x14:id> {1} </x14:id></ext></extLst>`
  )
  // The ranges stand behind the rules here, as newer blocks have them.
  const newer = (content: string): string =>
    `<extLst><ext ${X14}><x14:conditionalFormattings><x14:conditionalFormatting>${content}<xm:sqref>B1:B3</xm:sqref></x14:conditionalFormatting></x14:conditionalFormattings></ext></extLst>`

  it("says more about older bars", async () => {
    const { rules } = await read(
      block("B1:B3", older) +
        newer(
          '<x14:cfRule type="dataBar" id="{1}"><x14:dataBar gradient="0"><x14:cfvo type="autoMin"/><x14:cfvo type="num"><xm:f>90</xm:f></x14:cfvo><x14:negativeFillColor rgb="FF112233"/></x14:dataBar></x14:cfRule>'
        )
    )
    // One rule comes out, not two. The positive colour is from the older rule; both ends, the
    // gradient and the negative colour are from the newer one. The lower end, autoMin, becomes the
    // least of 0 and the cells.
    expect(rules).toMatchObject([
      {
        rule: {
          config: {
            min: { type: "formula", value: "=MIN(0,$B$1:$B$3)" },
            max: { type: "num", value: 90 },
            isGradient: false,
            positiveColor: "#638EC6",
            nativeColor: "#112233"
          }
        }
      }
    ])
  })

  it("stands there alone, too, with its own style", async () => {
    const { rules, issues } = await read(
      newer(
        `<x14:cfRule type="expression" id="{2}"><xm:f>Sheet2!B1&gt;1</xm:f><x14:dxf><font><i/></font><fill><patternFill><bgColor rgb="FF00FF00"/></patternFill></fill></x14:dxf></x14:cfRule>`
      )
    )
    // No older rule names {2}, so it stays a rule of its own and takes B1:B3 from the end of its
    // block. Its fill has no pattern type, in which case the background is the colour that shows.
    expect(rules).toMatchObject([
      {
        ranges: [{ startRow: 0, startColumn: 1, endRow: 2, endColumn: 1 }],
        rule: { value: "=Sheet2!B1>1", style: { it: 1, bg: { rgb: "#00FF00" } } }
      }
    ])
    expect(issues).toEqual([])
  })
})

describe("a workbook opens whatever its rules say", () => {
  // This kind needs no formula, so a case that uses it depends on its ranges and limits alone.
  const any = rule('type="duplicateValues"')
  // A range that can be read survives its broken neighbour, so "A1 ?" still gives a rule. A rule
  // whose formula was cut is left out altogether: "A1=1" just fills the limit of 4, and the text
  // behind the comment goes beyond it. The 5000 repetitions make 10,000 characters, more than a
  // formula may have.
  it.each([
    {
      when: "a range can't be read",
      xml: block("A1 ?", any),
      count: 1,
      issues: ["conditional_formatting_invalid_range"]
    },
    {
      when: "there are too many ranges",
      xml: block("A1 A2", any) + block("B1", any),
      limits: { maximumConditionalFormattingRanges: 1 },
      count: 1,
      issues: ["conditional_formatting_limit_exceeded", "conditional_formatting_limit_exceeded"]
    },
    {
      when: "all formulas together are too long",
      xml: block("A1", rule('type="expression"', formula("A1=1<!-- -->&amp;2"))),
      limits: { maximumConditionalFormattingFormulaCodeUnits: 4 },
      count: 0,
      issues: ["conditional_formatting_limit_exceeded"]
    },
    {
      when: "rules cover too many cells",
      xml: block("A:XFD", any + any),
      limits: { maximumConditionalFormattingCells: 10_000 },
      count: 1,
      issues: ["conditional_formatting_limit_exceeded"]
    },
    {
      when: "a formula is too long",
      xml: block("A1", rule('type="expression"', formula("1+".repeat(5000)))),
      count: 0,
      issues: ["conditional_formatting_unsupported_rule"]
    },
    {
      when: "a rule is of a kind that nobody knows",
      xml: block("A1", rule('type="moonPhase"')),
      count: 0,
      issues: ["conditional_formatting_unsupported_rule"]
    }
  ])("$when", async ({ xml, limits, count, issues }) => {
    // Without limits of its own a case passes undefined, and read falls back to the usual ones.
    const found = await read(xml, limits)
    expect(found.rules).toHaveLength(count)
    // Compared in full, so an issue that is reported twice has to stand there twice.
    expect(found.issues).toEqual(issues)
  })
})
