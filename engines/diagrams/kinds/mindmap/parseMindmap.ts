/*
 * Builds the tree of a mindmap from the indents of its lines. A stack holds the path from the root
 * to the latest node; each new line closes the nodes that aren't further out than itself and hangs
 * on the one left on top. Lines with an icon add to the latest node instead of making a new one.
 */
import { limits, tooDeep } from "../../limits.ts"
import { bracketedText, joinLines } from "../../source/joinLines.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines } from "../../source/SourceLines.ts"
import { SourceScanner } from "../../source/SourceScanner.ts"

export interface MindNode {
  readonly label: string
  readonly shape: string
  /**
   * Can be set later, as the icon stands on a line after its node.
   */
  icon: string | undefined
  readonly children: MindNode[]
}

export interface Mindmap extends DiagramTexts {
  readonly root: MindNode
}

/**
 * Pairs of two characters must come before the single ones, or ((a)) would be taken as rounded
 * with the label "(a)".
 */
const brackets: readonly (readonly [opening: string, closing: string, shape: string])[] = [
  ["((", "))", "circle"],
  ["))", "((", "bang"],
  ["{{", "}}", "hex"],
  [")", "(", "cloud"],
  ["(", ")", "rounded"],
  ["[", "]", "rect"]
]

/** Who belongs to whom follows from the blanks before a line. */
export function parseMindmap(source: PreparedSource): Mindmap {
  const { rest, texts } = readTexts({ ...source, text: joinLines(source.text, bracketedText) })
  const open: { readonly node: MindNode; readonly indent: number }[] = []
  let root: MindNode | undefined
  for (const line of readSourceLines(rest).slice(1)) {
    const icon = /^::icon\((.*)\)$/.exec(line.text)?.[1]
    const latest = open.at(-1)?.node
    // The last word is the icon and loses its prefix: fa fa-book gives book.
    if (icon && latest)
      latest.icon = icon
        .split(/\s+/)
        .at(-1)!
        .replace(/^(?:fa|mdi)-/, "")
    if (line.text.startsWith(":::") || icon) continue
    const node = readNode(line.text)
    // A line with the same indent is a sibling, so equal indents close a node too.
    while (open.length > 0 && open.at(-1)!.indent >= line.indent) open.pop()
    if (open.length >= limits.depth) throw errorAt(line, tooDeep)
    const parent = open.at(-1)?.node
    if (parent) parent.children.push(node)
    else if (root) throw errorAt(line, "A mindmap has one root only; indent this line.")
    else root = node
    open.push({ node, indent: line.indent })
  }
  const empty: MindNode = { label: "", shape: "rounded", icon: undefined, children: [] }
  return { ...texts(), root: root ?? empty }
}

function readNode(text: string): MindNode {
  // Made anew on each call, because the children array is filled later and must not be shared.
  const plain = { icon: undefined, children: [] }
  const scanner = new SourceScanner(text)
  // Passes over an id before the bracket: in b))Boom(( the b is skipped and the rest is read as a
  // bang with the label "Boom".
  scanner.take(/[^\s()[\]{}]*\s*/y)
  const rest = text.slice(scanner.at)
  const bracket = brackets.find(
    ([opening, closing]) => rest.startsWith(opening) && rest.endsWith(closing)
  )
  if (!bracket) return { label: text, shape: "plain", ...plain }
  const inner = rest.slice(bracket[0].length, -bracket[1].length).trim()
  return { label: inner.replace(/^"(.*)"$/s, "$1"), shape: bracket[2], ...plain }
}
