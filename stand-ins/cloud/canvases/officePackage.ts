export const schemas = "http://schemas.openxmlformats.org"
export const links = `${schemas}/officeDocument/2006/relationships`

/** Says of each part what it is, such as `["xl/workbook", "spreadsheetml.sheet.main"]`. */
export const contentTypes = (parts: readonly (readonly [path: string, type: string])[]): string =>
  `<Types xmlns="${schemas}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/>${parts
    .map(
      ([path, type]) =>
        `<Override PartName="/${path}.xml" ContentType="application/vnd.openxmlformats-officedocument.${type}+xml"/>`
    )
    .join("")}</Types>`

/** The other parts that one needs: "rId1" is the first. */
export const relations = (targets: readonly (readonly [type: string, target: string])[]): string =>
  `<Relationships xmlns="${schemas}/package/2006/relationships">${targets
    .map(
      ([type, target], index) =>
        `<Relationship Id="rId${index + 1}" Type="${links}/${type}" Target="${target}"/>`
    )
    .join("")}</Relationships>`
