import type { Direction } from "../../graph/Graph.ts"
import type { DiagramTexts } from "../../source/readTexts.ts"

export interface FlowNode {
  readonly id: string
  /** Its id, when nothing else was written. */
  label: string
  shape: string
  /** Names of classes, and declarations of its own. */
  readonly classes: string[]
  style: string
  icon: string | undefined
  /** The address of a picture that it shows. */
  image: string | undefined
  /** The index of the subgraph that holds it, or -1. */
  subgraph: number
  readonly lane?: number
  link: string | undefined
}

export type EdgeLine = "normal" | "thick" | "dotted" | "invisible"
export type EdgeMarker = "arrow_open" | "arrow_point" | "arrow_circle" | "arrow_cross"

export interface FlowEdge {
  readonly id: string | undefined
  /** Ids of nodes or subgraphs. */
  readonly from: string
  readonly to: string
  readonly label: string
  readonly line: EdgeLine
  readonly startMarker: EdgeMarker
  readonly endMarker: EdgeMarker
  readonly length: number
  readonly classes: string[]
  style: string
}

export interface Subgraph {
  readonly id: string
  readonly title: string
  readonly parent: number
  direction: Direction | undefined
  readonly classes: string[]
  style: string
}

export interface Flowchart extends DiagramTexts {
  readonly direction: Direction
  readonly nodes: ReadonlyMap<string, FlowNode>
  readonly edges: readonly FlowEdge[]
  readonly subgraphs: readonly Subgraph[]
  /** Strips along the whole chart, in place of subgraphs. */
  readonly lanes?: readonly Subgraph[]
  /** Declarations by the name of their class. */
  readonly classes: ReadonlyMap<string, string>
  /** Declarations for all edges. */
  readonly edgeStyle: string
}
