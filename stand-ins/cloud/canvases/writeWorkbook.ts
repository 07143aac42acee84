import { strToU8, zipSync } from "fflate"

const main = "http://schemas.openxmlformats.org"
const sheet = `${main}/spreadsheetml/2006/main`
const links = `${main}/officeDocument/2006/relationships`
const office = "application/vnd.openxmlformats-officedocument.spreadsheetml"

/** A plain XLSX with one sheet. A text that begins with "=" is a formula. */
export function writeWorkbook(
  name: string,
  rows: readonly (readonly (string | number)[])[]
): Uint8Array {
  const parts = {
    "[Content_Types].xml": `<Types xmlns="${main}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${office}.sheet.main+xml"/><Override PartName="/xl/worksheets/sheet1.xml" ContentType="${office}.worksheet+xml"/></Types>`,
    "_rels/.rels": relation("officeDocument", "xl/workbook.xml"),
    "xl/workbook.xml": `<workbook xmlns="${sheet}" xmlns:r="${links}"><sheets><sheet name="${escape(name)}" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    "xl/_rels/workbook.xml.rels": relation("worksheet", "worksheets/sheet1.xml"),
    "xl/worksheets/sheet1.xml": `<worksheet xmlns="${sheet}"><sheetData>${rows
      .map((cells) => `<row>${cells.map(cell).join("")}</row>`)
      .join("")}</sheetData></worksheet>`
  }
  return zipSync(
    Object.fromEntries(Object.entries(parts).map(([path, xml]) => [path, strToU8(xml)]))
  )
}

const relation = (type: string, target: string): string =>
  `<Relationships xmlns="${main}/package/2006/relationships"><Relationship Id="rId1" Type="${links}/${type}" Target="${target}"/></Relationships>`

const cell = (value: string | number): string =>
  typeof value === "number"
    ? `<c><v>${value}</v></c>`
    : value.startsWith("=")
      ? `<c><f>${escape(value.slice(1))}</f></c>`
      : `<c t="inlineStr"><is><t>${escape(value)}</t></is></c>`

const escape = (text: string): string =>
  text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll('"', "&quot;")
