/** Where a drawing goes: from top to bottom, from left to right, and back. */
export type Direction = "TB" | "BT" | "LR" | "RL"

export interface Size {
  readonly width: number
  readonly height: number
}

/** What belongs to a node or a cluster and stands beside it. */
export interface RoomBeside {
  /** Left and right of it, or above and below in "LR" and "RL". */
  readonly before?: number
  readonly after?: number
  /** The room that this takes in the other direction, when that is more than the node's own. */
  readonly depth?: number
}

export interface GraphNode extends Size, RoomBeside {
  /** The index of the cluster that holds it, or -1. */
  readonly cluster: number
  readonly lane?: number
}

/** A box around nodes and other boxes. */
export interface GraphCluster extends RoomBeside {
  /** The index of the cluster that holds it, or -1. */
  readonly cluster: number
  /** Its own way, which only a cluster can go that no edge enters or leaves. */
  readonly direction: Direction | undefined
  /** The depth of its band: across the top, or down the left side in "LR" and "RL". */
  readonly head: number
  /** The least length that its band needs. */
  readonly headLength: number
}

export interface GraphEdge {
  /** The index of a node; that of a cluster comes after those of all nodes. */
  readonly from: number
  readonly to: number
  /** The room that its label takes on its way. */
  readonly label: Size | undefined
  /** How many layers it spans at least; 1 for most. */
  readonly length: number
}

export interface Graph {
  readonly nodes: readonly GraphNode[]
  readonly clusters: readonly GraphCluster[]
  readonly edges: readonly GraphEdge[]
  readonly direction: Direction
  /** Between nodes of a layer, and between layers. */
  readonly nodeGap: number
  readonly layerGap: number
  /** Between the ends of edges at one side of a node. Without it they end at one point. */
  readonly endGap?: number | undefined
  /** Strips along the whole drawing, with a band at their start that needs so much. They take no clusters. */
  readonly lanes?: { readonly head: number; readonly lengths: readonly number[] } | undefined
}

export interface Point {
  readonly x: number
  readonly y: number
}

/** Around its centre. */
export interface Box extends Point, Size {}

export interface EdgeRoute {
  /**
   * Straight runs, two points each; a bend leads from one to the next. A loop has the four points of one
   * curve instead.
   */
  readonly points: readonly Point[]
  readonly label: Point | undefined
  /** Whether its runs go up and down, or from side to side. */
  readonly isUpright: boolean
  readonly isLoop: boolean
}

export interface GraphLayout extends Size {
  readonly nodes: readonly Box[]
  readonly clusters: readonly (Box & { readonly direction: Direction })[]
  readonly edges: readonly EdgeRoute[]
  readonly lanes: readonly Box[]
}

export const isUpright = (direction: Direction): boolean => direction === "TB" || direction === "BT"
