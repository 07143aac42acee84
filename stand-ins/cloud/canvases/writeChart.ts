/*
 * Builds the XML of a chart with one series, named by column A and measured by the chosen column.
 * Each range is written twice, as a reference to the sheet and as a cache of its values, so the
 * name and rows passed in must match the worksheet.
 */
import { escapeXml } from "./escapeXml.ts"
import type { WorkbookChart } from "./writeWorkbook.ts"

const drawing = "http://schemas.openxmlformats.org/drawingml/2006"

/** A column chart of the rows below the heading, which begin in A1 of the sheet. */
export function writeChart(
  sheetName: string,
  [heading = [], ...rows]: readonly (readonly (string | number)[])[],
  { title, column }: WorkbookChart
): string {
  // 65 is the code of "A", so column 2 gives "C". One letter reaches only from 0 to 25.
  const letter = String.fromCharCode(65 + column)
  // A quote inside a quoted sheet name is doubled.
  const sheet = `'${sheetName.replaceAll("'", "''")}'`
  // The heading takes row 1, so three rows in column C give $C$2:$C$4.
  const cells = (name: string) => `${sheet}!$${name}$2:$${name}$${rows.length + 1}`
  const series = `<c:ser><c:idx val="0"/><c:order val="0"/><c:tx>${source("str", `${sheet}!$${letter}$1`, [heading[column]])}</c:tx><c:spPr><a:solidFill><a:srgbClr val="1E6E5D"/></a:solidFill></c:spPr><c:invertIfNegative val="0"/><c:cat>${source(
    "str",
    cells("A"),
    rows.map(([name]) => name)
  )}</c:cat><c:val>${source(
    "num",
    cells(letter),
    rows.map((row) => row[column])
  )}</c:val></c:ser>`
  return `<c:chartSpace xmlns:c="${drawing}/chart" xmlns:a="${drawing}/main"><c:chart><c:title><c:tx><c:rich><a:bodyPr/><a:p><a:r><a:t>${escapeXml(title)}</a:t></a:r></a:p></c:rich></c:tx><c:overlay val="0"/></c:title><c:autoTitleDeleted val="0"/><c:plotArea><c:layout/><c:barChart><c:barDir val="col"/><c:grouping val="clustered"/><c:varyColors val="0"/>${series}<c:gapWidth val="80"/><c:axId val="1"/><c:axId val="2"/></c:barChart>${axis("cat", 1, "b", 2)}${axis("val", 2, "l", 1)}</c:plotArea><c:plotVisOnly val="1"/></c:chart></c:chartSpace>`
}

/** Cells, and what they hold. */
const source = (kind: "str" | "num", formula: string, values: readonly unknown[]) =>
  `<c:${kind}Ref><c:f>${escapeXml(formula)}</c:f><c:${kind}Cache><c:ptCount val="${values.length}"/>${values
    .map((value, at) => `<c:pt idx="${at}"><c:v>${escapeXml(String(value))}</c:v></c:pt>`)
    .join("")}</c:${kind}Cache></c:${kind}Ref>`

/**
 * The two axes name each other: 1 crosses 2, and 2 crosses 1. The bar chart lists the same ids.
 */
const axis = (kind: "cat" | "val", id: number, place: string, other: number) =>
  `<c:${kind}Ax><c:axId val="${id}"/><c:scaling><c:orientation val="minMax"/></c:scaling><c:delete val="0"/><c:axPos val="${place}"/><c:crossAx val="${other}"/></c:${kind}Ax>`
