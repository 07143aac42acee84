import type { Side } from "./routeGeometry.ts"

/** Boxes and lines of one diagram. All lengths are in one unit, such as that of a slide. */
export interface RouteRequest {
  readonly nodes: readonly RouteNode[]
  readonly edges: readonly RouteEdge[]
  /** The numbers of those edges that get a new route. */
  readonly reroute: readonly number[]
}

export interface RouteNode {
  readonly key: string
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

export interface RouteEdge {
  readonly n: number
  /** The keys of its nodes, and where it has to meet them. */
  readonly from: string
  readonly to: string
  readonly fromSide?: Side
  readonly toSide?: Side
  /** How it runs now. */
  readonly route: readonly RoutePoint[]
  /** How large its label is, and which share of the way lies before its middle. */
  readonly label?: { readonly w: number; readonly h: number; readonly percentage: number }
}

export type RoutePoint = readonly [x: number, y: number]

export interface RouteResponse {
  readonly edges: readonly {
    readonly n: number
    readonly route: readonly RoutePoint[]
    /** The middle of its label. */
    readonly label?: RoutePoint
  }[]
}

/** What the worker says. After "failed" it has ended. */
export type RouterMessage =
  | { readonly kind: "loaded" }
  | { readonly kind: "routed"; readonly id: number; readonly response: RouteResponse }
  /** This request can't be answered, the next one may be. */
  | { readonly kind: "rejected"; readonly id: number; readonly message: string }
  | { readonly kind: "failed"; readonly message: string }

export interface RouterQuestion {
  readonly id: number
  readonly request: RouteRequest
}

export type RouterWorker = Pick<Worker, "addEventListener" | "postMessage" | "terminate">
