/*
 * Reads the text of a flowchart into nodes, edges, subgraphs and class declarations. After the
 * header, `FlowchartReader` moves one shared scanner through the statements, and each is either a
 * command or a chain of nodes and edges. Nodes come into being where a chain first names them and
 * belong to the innermost subgraph open at that point, which a stack of indices keeps track of.
 * Commands that look up an id find only what has been read before them. Nodes that turn out to be
 * subgraphs are removed at the end.
 */
import type { Direction } from "../../graph/Graph.ts"
import { limits, tooDeep, tooMany } from "../../limits.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts } from "../../source/readTexts.ts"
import { SourceScanner } from "../../source/SourceScanner.ts"
import type { Flowchart, FlowEdge, FlowNode, Subgraph } from "./Flowchart.ts"
import { readEdge } from "./readEdge.ts"
import { readNodeShape } from "./readNodeShape.ts"

/**
 * The direction may be left out, but nothing else may follow on the header's line before a
 * semicolon or line break.
 */
const header =
  /\s*(?:flowchart(?:-elk)?|graph|swimlane(?:-beta)?)\b[^\S\n]*(TB|TD|BT|LR|RL|[<>^v])?[^\S\n]*(?=;|\n|$)/y
const separators = /[\s;]*/y
const blanks = /[^\S\n]*/y
const lineEnd = /[^\S\n]*(?:[;\n]|$)/y
const restOfLine = /[^\n;]*/y
/** A hyphen belongs to an id unless an edge begins with it. */
const nodeId = /(?:[^\s[\](){}<>|"&;:@=,~-]|-(?![-.>])|=(?!=)|:(?!::))+/y
const className = /[^\s,;]+/y
/**
 * A command word counts only when a blank, a semicolon or the end follows, so `endpoint` and
 * `end-->B` begin with a node.
 */
const keyword = /(subgraph|end|direction|classDef|class|style|linkStyle|click)(?![^\s;])[^\S\n]*/y

const directions: Readonly<Record<string, Direction>> = {
  TB: "TB",
  TD: "TB",
  v: "TB",
  BT: "BT",
  "^": "BT",
  LR: "LR",
  ">": "LR",
  RL: "RL",
  "<": "RL"
}

export function parseFlowchart(source: PreparedSource): Flowchart {
  const { rest, texts } = readTexts(source)
  const scanner = new SourceScanner(rest)
  const start = scanner.take(header)
  if (!start) throw scanner.error("A flowchart begins with its direction: TB, BT, LR or RL.")
  const reader = new FlowchartReader(scanner)
  reader.readStatements()
  const { nodes, edges, subgraphs, classes, edgeStyle } = reader
  // Without a written direction the chart runs from top to bottom.
  const direction = directions[start[1] ?? "TB"]!
  return {
    ...texts(),
    direction,
    nodes,
    edges,
    subgraphs,
    classes,
    edgeStyle
  }
}

class FlowchartReader {
  readonly nodes = new Map<string, FlowNode>()
  readonly edges: FlowEdge[] = []
  readonly subgraphs: Subgraph[] = []
  readonly classes = new Map<string, string>()
  /** Declarations for all edges; what an edge has of its own wins. */
  edgeStyle = ""
  readonly #scanner: SourceScanner
  readonly #edgesById = new Map<string, FlowEdge>()
  readonly #subgraphsById = new Map<string, Subgraph>()
  /** Indices of the subgraphs that are open, the innermost last. */
  readonly #open: number[] = []
  /** Where each of them began. */
  readonly #starts: number[] = []

  constructor(scanner: SourceScanner) {
    this.#scanner = scanner
  }

  readStatements(): void {
    const scanner = this.#scanner
    for (;;) {
      // Blanks, line breaks and semicolons all part statements, and empty statements vanish here.
      scanner.take(separators)
      if (scanner.isAtEnd) break
      const start = scanner.at
      const word = scanner.take(keyword)?.[1]
      if (!word || !this.#readCommand(word, start)) this.#readChain()
    }
    // The error points to where the innermost open subgraph began, not to the end of the text.
    if (this.#open.length > 0)
      throw scanner.error('This subgraph has no "end".', this.#starts.at(-1))
    this.#dropSubgraphNodes()
  }

  /** False for a node whose id is a word that also begins commands. */
  #readCommand(word: string, start: number): boolean {
    const scanner = this.#scanner
    switch (word) {
      case "subgraph":
        this.#openSubgraph(start)
        return true
      case "end":
        if (this.#open.length === 0) throw scanner.error('This "end" closes no subgraph.', start)
        // Both stacks grow and shrink together, so that the last start belongs to the last open
        // index.
        this.#open.pop()
        this.#starts.pop()
        return true
      case "direction": {
        const direction = directions[this.#takeRest()]
        if (!direction) throw scanner.error("A direction is one of TB, BT, LR and RL.", start)
        // Outside every subgraph there is no index, and the statement changes nothing.
        const index = this.#open.at(-1)
        if (index !== undefined) this.subgraphs[index]!.direction = direction
        return true
      }
      case "classDef": {
        const [, names = "", style = ""] = /^(\S+)\s+(.*)$/.exec(this.#takeRest()) ?? []
        // `classDef a,b fill:red` stores the same declarations under both names. A later
        // definition of a name replaces the earlier one.
        for (const name of names.split(",")) if (name) this.classes.set(name, style)
        return true
      }
      case "class": {
        const [, ids = "", names = ""] =
          /^([^\s,]+(?:\s*,\s*[^\s,]+)*)\s+(\S+)$/.exec(this.#takeRest()) ?? []
        // An id that is not known yet is passed over, so the statement has to follow the first
        // mention of its target.
        for (const id of ids.split(",")) this.#find(id.trim())?.classes.push(...names.split(","))
        return true
      }
      case "style": {
        const [, ids = "", style = ""] = /^(\S+)\s+(.*)$/.exec(this.#takeRest()) ?? []
        for (const id of ids.split(",")) {
          const styled = this.#find(id)
          // The semicolon keeps the declarations of several statements apart, since they are
          // strung together.
          if (styled) styled.style += `${style};`
        }
        return true
      }
      case "linkStyle":
        this.#styleEdges(this.#takeRest())
        return true
      case "click": {
        // Only a quoted address, with or without `href` before it, sets a link. Other forms of the
        // command are read to the end of the line and have no effect.
        const [, id = "", , href] = /^(\S+)\s+(href\s+)?"([^"]*)"/.exec(this.#takeRest()) ?? []
        const node = this.nodes.get(id)
        if (node && href) node.link = href
        return true
      }
    }
    return false
  }

  #openSubgraph(start: number): void {
    const scanner = this.#scanner
    if (this.#open.length >= limits.depth) throw scanner.error(tooDeep, start)
    scanner.take(blanks)
    // Three forms are tried in turn: a text in square brackets with or without an id before it, a
    // quoted title, and bare words. `one [My title]` gives the id `one`, while `My title` alone
    // serves as both title and id. With neither, the first subgraph of a chart is called
    // `subgraph0`.
    const found = scanner.take(
      /(?:([^\s["]+)?[^\S\n]*\[\s*(?:"([^"]*)"|([^\]\n]*))\s*\]|"([^"\n]*)"|([^\n;[]*))/y
    )
    const [, id, quoted, plain, titleOnly, bare = ""] = found ?? []
    const title = quoted ?? plain ?? titleOnly ?? bare.trim()
    const subgraph: Subgraph = {
      id: id ?? (title || `subgraph${this.subgraphs.length}`),
      title,
      parent: this.#open.at(-1) ?? -1,
      direction: undefined,
      classes: this.#readClasses(),
      style: ""
    }
    this.#subgraphsById.set(subgraph.id, subgraph)
    // `push` returns the new length, so one less is the index of this subgraph. Its parent was
    // read from the stack before this, when the outer one was still on top.
    this.#open.push(this.subgraphs.push(subgraph) - 1)
    this.#starts.push(start)
  }

  /** Nodes, with edges between them: `A & B --> C --> D`. */
  #readChain(): void {
    const scanner = this.#scanner
    let from = this.#readNodes()
    for (;;) {
      const look = readEdge(scanner)
      if (!look) break
      // Line breaks may follow an edge, so its target can stand on the next line.
      scanner.take(separators)
      const to = this.#readNodes()
      for (const a of from) {
        // `A & B --> C --> D` first makes A to C and B to C, then C to D. Each edge gets a class
        // list of its own, since a class statement adds to it in place.
        for (const b of to) this.#addEdge({ ...look, from: a, to: b, classes: [], style: "" })
      }
      // The targets of one edge are the sources of the next.
      from = to
    }
    if (!scanner.take(lineEnd)) throw scanner.error("Here an edge or the end of the line belongs.")
  }

  #readNodes(): readonly string[] {
    const ids = [this.#readNode()]
    // A line break may follow the "&" but not come before it.
    while (this.#scanner.take(/[^\S\n]*&\s*/y)) ids.push(this.#readNode())
    return ids
  }

  #readNode(): string {
    const scanner = this.#scanner
    const start = scanner.at
    const id = scanner.take(nodeId)?.[0]
    if (!id) throw scanner.error("Here the id of a node belongs.", start)
    const { label, shape, icon, image } = readNodeShape(scanner)
    const classes = this.#readClasses()
    // `e1@{ animate: true }` speaks of an edge.
    if (shape === undefined && this.#edgesById.has(id)) return id
    let node = this.nodes.get(id)
    // This is -1 outside every subgraph. A node that already has a subgraph keeps it when another
    // one names it.
    const subgraph = this.#open.at(-1) ?? -1
    if (!node) {
      if (this.nodes.size >= limits.items) throw scanner.error(tooMany, start)
      node = {
        id,
        label: id,
        shape: "rect",
        classes: [],
        style: "",
        icon,
        image,
        subgraph,
        link: undefined
      }
      this.nodes.set(id, node)
    } else if (node.subgraph < 0) {
      // A node belongs to the subgraph that names it, also when an edge has named it before.
      node.subgraph = subgraph
    }
    // A bare mention leaves these undefined and so keeps what an earlier one has set.
    if (label !== undefined) node.label = label
    if (shape !== undefined) node.shape = shape
    if (icon !== undefined) node.icon = icon
    if (image !== undefined) node.image = image
    node.classes.push(...classes)
    return id
  }

  #addEdge(edge: FlowEdge): void {
    if (this.edges.length >= limits.items) throw this.#scanner.error(tooMany)
    this.edges.push(edge)
    // When one written edge joins several nodes, its id stands for the last edge made from it.
    if (edge.id) this.#edgesById.set(edge.id, edge)
  }

  #readClasses(): string[] {
    const classes: string[] = []
    while (this.#scanner.skip(":::")) classes.push(this.#scanner.take(className)?.[0] ?? "")
    return classes
  }

  #styleEdges(command: string): void {
    // Either `default`, which gathers declarations for all edges, or a list of indices that count
    // edges in the order of their making, from 0.
    const [, numbers = "", style = ""] =
      /^([\d\s,]+|default)\s+(?:interpolate\s+\w+\s*)?(.*)$/.exec(command) ?? []
    if (numbers === "default") this.edgeStyle += `${style};`
    else {
      for (const index of numbers.split(",")) {
        const edge = this.edges[Number(index)]
        if (edge) edge.style += `${style};`
      }
    }
  }

  #takeRest(): string {
    // The pattern also matches an empty text, so there is always a result here.
    return this.#scanner.take(restOfLine)![0].trim()
  }

  #find(id: string): FlowNode | FlowEdge | Subgraph | undefined {
    // When ids coincide, a node comes before a subgraph, and a subgraph before an edge.
    return this.nodes.get(id) ?? this.#subgraphsById.get(id) ?? this.#edgesById.get(id)
  }

  /** An edge to a subgraph may come before it, and then looks like one to a node. */
  #dropSubgraphNodes(): void {
    // The edges keep the id, which from then on names the subgraph alone.
    for (const { id } of this.subgraphs) this.nodes.delete(id)
  }
}
