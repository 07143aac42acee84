import { decodeReferences, escapeAttribute } from "#engines/office-files/index.ts"
import { flattenSourceShapeTree, type ShapeNode } from "#engines/presentation/index.ts"
import {
  type DiagramPart,
  diagramPartKey,
  parseDiagramName
} from "#shared/records/presentations/diagramNames.ts"

type Drawing = { readonly xml: string }

/** The name of a drawing, and of each in a group. */
const NAME = /(<(?:[\w.-]+:)?cNvPr\s(?:[^<>"']|"[^"]*"|'[^']*')*?\bname\s*=\s*)("[^"]*"|'[^']*')/g

/** A slide has each part of a diagram once: further ones are pasted as shapes like any other. */
export function plainDiagramCopies(
  drawings: readonly Drawing[],
  shapes: readonly ShapeNode[]
): readonly Drawing[] {
  const claimed = new Set(
    flattenSourceShapeTree(shapes).flatMap(({ name }) => {
      const part = parseDiagramName(name)
      return part ? diagramPartKey(part) : []
    })
  )
  return drawings.map(({ xml }) => ({
    xml: xml.replaceAll(NAME, (written: string, start: string, quoted: string) => {
      const part = parseDiagramName(decodeReferences(quoted.slice(1, -1)))
      if (!part) return written
      const key = diagramPartKey(part)
      if (!claimed.has(key)) {
        claimed.add(key)
        return written
      }
      const quote = quoted[0]!
      const name = escapeAttribute(plainName(part)).replaceAll("'", "&apos;")
      return start + quote + name + quote
    })
  }))
}

function plainName(part: DiagramPart): string {
  if (part.part === "node") return part.key
  return part.part === "edge" ? `${part.from} – ${part.to}` : part.part
}
