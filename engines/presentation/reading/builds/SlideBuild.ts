/** One animation of a slide. Times are milliseconds. */
export interface SlideBuild {
  /** 0 starts with the slide, 1 with the first click, and so on. */
  readonly step: number
  /** From the start of its step. */
  readonly delayMs: number
  readonly durationMs: number
  readonly presetClass: "entrance" | "exit" | "emphasis" | "path" | "other"
  readonly target: BuildTarget
  readonly effect: BuildEffect
  readonly iterate?: BuildIteration
  readonly emphasis?: BuildEmphasis
  readonly path?: MotionPath
}

export type BuildTarget =
  | { readonly kind: "shape"; readonly nodeId: string }
  /** From the paragraph `start` to `end`, both included, counted from 0. */
  | {
      readonly kind: "paragraphs"
      readonly nodeId: string
      readonly start: number
      readonly end: number
    }
  /** The shape's fill and outline without its text. */
  | { readonly kind: "background"; readonly nodeId: string }

export type BuildEffect =
  | { readonly kind: "appear" }
  | { readonly kind: "fade" }
  | { readonly kind: "fly"; readonly edge: FlyEdge }
  | { readonly kind: "float"; readonly edge: "bottom" | "top" }
  | { readonly kind: "wipe"; readonly edge: Edge }
  | {
      readonly kind: "split"
      readonly orientation: "horizontal" | "vertical"
      readonly direction: "in" | "out"
    }
  /** The hidden shape is `from` times as large, in its own place, in the slide's middle or below the slide. */
  | {
      readonly kind: "zoom"
      readonly from: number
      readonly origin: "shape" | "slide" | "slide-bottom"
      readonly fade: boolean
    }

export type Edge = "left" | "right" | "top" | "bottom"
export type FlyEdge = Edge | "top-left" | "top-right" | "bottom-left" | "bottom-right"

export interface BuildIteration {
  readonly by: "letter" | "word"
  /** Between the starts of two units; above 0. */
  readonly intervalMs: number
  /** Of each unit. */
  readonly durationMs: number
  /** The last unit comes first. */
  readonly backwards: boolean
}

export interface BuildEmphasis {
  /** Never empty. */
  readonly behaviours: readonly EmphasisBehaviour[]
  readonly repeat: number | "indefinite"
  readonly autoReverse: boolean
}

export interface EmphasisBehaviour {
  readonly change: EmphasisChange
  readonly delayMs: number
  readonly durationMs: number
  readonly repeat: number
  readonly autoReverse: boolean
}

export type EmphasisChange =
  /** Factors, 1 is unchanged. */
  | { readonly kind: "scale"; readonly x: number; readonly y: number }
  | { readonly kind: "rotate"; readonly degrees: number }
  | { readonly kind: "opacity"; readonly opacity: number }

export interface MotionPath {
  readonly commands: readonly MotionCommand[]
  readonly editMode: "fixed" | "relative"
}

/** Points are fractions of the slide's size, counted from the shape's own place. */
export type MotionCommand =
  | { readonly kind: "move" | "line"; readonly x: number; readonly y: number }
  | {
      readonly kind: "curve"
      readonly x1: number
      readonly y1: number
      readonly x2: number
      readonly y2: number
      readonly x: number
      readonly y: number
    }
  | { readonly kind: "close" }
