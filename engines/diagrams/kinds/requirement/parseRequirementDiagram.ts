/*
 * Reads the source of a requirement diagram into maps of requirements and elements, a list of
 * relations, a direction and styles. Each line is tested against the patterns in a fixed order,
 * and what none of them knows is offered to the style book before it counts as an error. A
 * declaration that opens a block reads on to the closing brace and moves the main loop past it.
 * Names lose their quotes, so quoted and bare spellings meet in one key.
 */
import type { Direction } from "../../graph/Graph.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readDirection } from "../../source/readDirection.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import { StyleBook } from "../../source/StyleBook.ts"
import type {
  Requirement,
  RequirementElement,
  RequirementModel,
  RequirementRelation
} from "./requirementDiagramToGraph.ts"

export interface RequirementDiagram extends DiagramTexts, RequirementModel {
  readonly styles: StyleBook
}

const kinds =
  "requirement|functionalRequirement|interfaceRequirement|performanceRequirement|physicalRequirement|designConstraint|element"
/**
 * A bare name may hold hyphens, as in low-risk, but not one before a blank or ">", which belongs
 * to an arrow. It adds exactly one group to a pattern, which matters because the groups are read
 * by position.
 */
const name = '("[^"]+"|[^\\s{}"<>:-]+(?:-(?![>\\s])[^\\s{}"<>:-]+)*)'
/**
 * The last group is set when the block closes on the same line, as in `element E { }`.
 */
const declaration = new RegExp(
  `^(${kinds})\\s+${name}\\s*(?::::([\\w,-]+))?\\s*\\{\\s*(\\})?$`,
  "i"
)
const forward = new RegExp(`^${name}\\s*-\\s*(\\w+)\\s*->\\s*${name}$`)
/**
 * Written from the target's side: `b <- copies - a` means that a copies b.
 */
const backward = new RegExp(`^${name}\\s*<-\\s*(\\w+)\\s*-\\s*${name}$`)
const withClass = new RegExp(`^${name}:::([\\w,-]+)$`)
const field = /^(\w+)\s*:\s*(?:"([^"]*)"|(.*))$/
const relations = new Set([
  "contains",
  "copies",
  "derives",
  "satisfies",
  "verifies",
  "refines",
  "traces"
])

const plain = (written = ""): string => written.replaceAll('"', "")

export function parseRequirementDiagram(source: PreparedSource): RequirementDiagram {
  const { rest, texts } = readTexts(source)
  const requirements = new Map<string, Requirement>()
  const elements = new Map<string, RequirementElement>()
  const found: RequirementRelation[] = []
  const styles = new StyleBook()
  let direction: Direction = "TB"
  const lines = readSourceLines(rest).slice(1)

  // Gives back the fields and the index of the line with the closing brace. Keys are kept in lower
  // case, so `verifyMethod` and `verifymethod` are one, and a repeated key takes the last value.
  const readFields = (start: SourceLine, from: number): readonly [Map<string, string>, number] => {
    const fields = new Map<string, string>()
    for (let at = from; at < lines.length; at++) {
      const line = lines[at]!
      if (line.text === "}") return [fields, at]
      const [, key, quoted, value] = field.exec(line.text) ?? []
      if (!key) throw errorAt(line, "Here a name, a colon and a value belong.")
      // A quoted empty text stays as it is; the bare group is used only where the quoted one is
      // absent.
      fields.set(key.toLowerCase(), quoted ?? value!)
    }
    throw errorAt(start, 'This "{" is not closed.')
  }

  for (let at = 0; at < lines.length; at++) {
    const line = lines[at]!
    const way = readDirection(line.text)
    const declared = declaration.exec(line.text)
    const [, from, type, to] = forward.exec(line.text) ?? []
    const [, target, reverseType, origin] = backward.exec(line.text) ?? []
    const [, styled, classes] = withClass.exec(line.text) ?? []
    if (way) direction = way
    else if (declared) {
      const [, kind, written, style, closes] = declared
      const id = plain(written)
      const [fields, end] = closes ? [new Map<string, string>(), at] : readFields(line, at + 1)
      // The loop's own step then goes on to the line after the brace.
      at = end
      if (style) styles.addClass(id, style)
      const looks = { cssStyles: [], classes: style?.split(",") ?? [] }
      // A field that is not written reads as an empty text.
      const get = (key: string) => fields.get(key) ?? ""
      if (kind!.toLowerCase() === "element") {
        // A second element of the same name replaces the first, and the same holds for
        // requirements.
        elements.set(id, { name: id, type: get("type"), docRef: get("docref"), ...looks })
      } else {
        requirements.set(id, {
          name: id,
          kind: kind!,
          id: get("id"),
          text: get("text"),
          risk: get("risk"),
          verifyMethod: get("verifymethod"),
          ...looks
        })
      }
    } else if (from || target) {
      // At most one of the two arrow patterns can match a line, so one type is set. Lower case
      // lets `Satisfies` pass the check below.
      const word = (type ?? reverseType)!.toLowerCase()
      if (!relations.has(word))
        throw errorAt(line, `"${word}" is no relation between requirements.`)
      // The names are not looked up here, so a relation may stand above the declarations of its
      // ends.
      found.push({ src: plain(from ?? origin), dst: plain(to ?? target), type: word })
    } else if (styled) {
      styles.addClass(plain(styled), classes!)
    } else if (!styles.read(line.text)) {
      throw errorAt(line, "This is neither a requirement nor a relation.")
    }
  }
  return {
    ...texts(),
    requirements,
    elements,
    relations: found,
    direction,
    styles
  }
}
