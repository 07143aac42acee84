import { DiagramError } from "../DiagramError.ts"
import { limits } from "../limits.ts"
import { isRecord, mergeConfig, type DiagramConfig } from "./DiagramConfig.ts"
import { parseYaml } from "./parseYaml.ts"
import { readDirectives } from "./readDirectives.ts"
import type { PositionMap } from "./SourceEdit.ts"

/** A source without what stands around its diagram. */
export interface PreparedSource {
  readonly text: string
  readonly withComments: string
  readonly title: string | undefined
  readonly config: DiagramConfig
  /** How many lines of the source stand before the text. */
  readonly lineOffset: number
}

const htmlTag = /<(\w+)\b([^<>]*)>/g
const attributeValue = /="([^"]*)"/g
const frontMatterBlock =
  /^(?:[^\S\n]*\n)*([^\S\n]*)---[^\S\n]*\n(?:([\s\S]*?)\n)?\1---[^\S\n]*(?:\n+|$)/
const comments = /^[^\S\n]*%%(?!\{)[^\n]*(?:\n|$)/gm

/** Takes front matter, directives and comments off a source. Only lines at its front can be missing then. */
export function prepareDiagramSource(source: string, positions: PositionMap = []): PreparedSource {
  const tagged = quoteTags(foldBlanks(source.replace(/\r\n?/g, "\n")))
  const config: DiagramConfig = {}
  const block = tagged.includes("---") ? frontMatterBlock.exec(tagged) : null
  const title = block ? readFrontMatter(block[2] ?? "", block[1]!, config) : undefined
  const length = block?.[0].length ?? 0
  if (length > 0) positions.push([[0, length, 0]])
  const withComments = readDirectives(tagged.slice(length), config, positions)
  return {
    // A comment leaves its line break, so that the lines keep their numbers.
    text: withComments.replace(comments, (line) => (line.endsWith("\n") ? "\n" : "")),
    withComments,
    title,
    config,
    lineOffset: countLines(tagged, length)
  }
}

/** Patterns that allow for blanks here and there would try every way to share a long run of them. */
const foldBlanks = (text: string): string =>
  text.replaceAll(/[^\S\n]{200,}/g, (run) => run.slice(0, limits.blanks))

/** A double quote ends a label, so attributes of tags in labels are written with single ones. */
function quoteTags(text: string): string {
  const end = text.lastIndexOf(">")
  if (end <= 0 || !text.includes("<")) return text
  const quoted = text.slice(0, end + 1).replace(htmlTag, (_, name: string, attributes: string) => {
    return `<${name}${attributes.replace(attributeValue, "='$1'")}>`
  })
  return quoted + text.slice(end + 1)
}

/** Gives the title, and adds the rest to the configuration. */
function readFrontMatter(body: string, indent: string, config: DiagramConfig): string | undefined {
  const value = parse(indent ? body.replaceAll(new RegExp(`^${indent}`, "gm"), "") : body)
  if (!isRecord(value)) return undefined
  const { title, config: changes, displayMode } = value
  if (isRecord(changes)) mergeConfig(config, changes)
  if (displayMode) mergeConfig(config, { gantt: { displayMode: toText(displayMode) } })
  return title ? toText(title) : undefined
}

function parse(body: string): unknown {
  try {
    return parseYaml(body)
  } catch (error) {
    const message = error instanceof Error ? error.message : ""
    throw new DiagramError(`Front matter is not valid YAML. ${message}`)
  }
}

const toText = (value: {}): string => (typeof value === "string" ? value : JSON.stringify(value))

function countLines(text: string, end: number): number {
  let lines = 0
  for (let at = text.indexOf("\n"); at >= 0 && at < end; at = text.indexOf("\n", at + 1)) lines++
  return lines
}
