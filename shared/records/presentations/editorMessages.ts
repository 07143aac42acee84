import type { SlideBuild, SlideTransition } from "#engines/presentation/index.ts"
import type { ElementTarget, SlideBounds, SlidePoint } from "./choices.ts"
import type { ElementClipboard, SlideClipboard } from "./clipboards.ts"
import type { IntentOf, PresentationIntent } from "./PresentationIntent.ts"
import type { DeckState, PresentationState, SlideState } from "./PresentationState.ts"

// What a page and the worker that holds its open deck say to each other.

/** By kind, what is asked and what is answered. */
export interface EditorRequests {
  readonly open: {
    readonly ask: { readonly pptx: Uint8Array; readonly maxPptxBytes?: number }
    readonly answer: OpenedDeck
  }
  readonly applyIntent: {
    readonly ask: { readonly intent: PresentationIntent }
    readonly answer: IntentAnswer
  }
  /** Null when nothing of it can stand alone. All targets are on one slide. */
  readonly copy: {
    readonly ask: { readonly targets: readonly ElementTarget[] }
    readonly answer: { readonly clipboard: ElementClipboard | null }
  }
  readonly copySlide: {
    readonly ask: { readonly slideId: string }
    readonly answer: { readonly clipboard: SlideClipboard; readonly isComplete: boolean }
  }
  readonly serialize: {
    readonly ask: object
    readonly answer: { readonly pptx: Blob; readonly durationMs: number }
  }
  /** As they are now. Slides that are gone are left out. */
  readonly drawSlides: {
    readonly ask: { readonly slideIds: readonly string[] }
    readonly answer: {
      readonly slides: readonly SlideState[]
      readonly drawings: readonly SlideDrawing[]
    }
  }
  /** What all slides have in common. */
  readonly describeDeck: { readonly ask: object; readonly answer: { readonly deck: DeckState } }
  /** How the slides of a show move. */
  readonly describeShow: {
    readonly ask: object
    readonly answer: { readonly slides: readonly SlidePlayback[] }
  }
  /** One element with a text that nobody has committed yet. */
  readonly previewText: {
    readonly ask: {
      readonly intent: IntentOf<"text.replaceRuns" | "text.seedParagraph">
      readonly revision: number
    }
    readonly answer: {
      readonly elementId: string
      readonly svg: string
      readonly revision: number
    }
  }
  /** How a diagram's lines would run if these elements lay there. */
  readonly routeDiagrams: {
    readonly ask: {
      readonly slideId: string
      readonly moved: readonly { readonly elementId: string; readonly frame: SlideBounds }[]
    }
    readonly answer: { readonly routes: readonly DiagramRoute[] }
  }
}

export type EditorRequestKind = keyof EditorRequests

/** `id` is the page's own; the answer has it again. */
export type EditorRequest<Kind extends EditorRequestKind = EditorRequestKind> = {
  readonly [Name in Kind]: {
    readonly id: number
    readonly kind: Name
  } & EditorRequests[Name]["ask"]
}[Kind]

export type EditorAnswer = {
  readonly id: number
  /** Pictures that drawings since the last answer refer to. Each comes once. */
  readonly media: readonly EditorMedia[]
} & (
  | {
      readonly status: "success"
      readonly value: {
        readonly [Kind in EditorRequestKind]: {
          readonly kind: Kind
        } & EditorRequests[Kind]["answer"]
      }[EditorRequestKind]
    }
  | { readonly status: "error"; readonly code: EditorErrorCode; readonly message: string }
)

export interface EditorMedia {
  readonly href: string
  readonly blob: Blob
}

export type EditorErrorCode =
  | "pptx-too-large"
  | "too-many-slides"
  | "editor-not-open"
  | "stale-slide-target"
  | "stale-shape-target"
  | "stale-text-target"
  | "editor-failed"

export interface OpenedDeck {
  readonly state: PresentationState
  /** Of the first slide. */
  readonly drawing: SlideDrawing | null
}

export type IntentAnswer =
  | ({
      readonly outcome: "committed"
      /** Does the same to the deck that was saved last: what it was saved with is not in its history. */
      readonly again?: PresentationIntent
    } & StateChange)
  /** The file would have become larger than it may be. Nothing has changed. */
  | { readonly outcome: "deck-full" }

/** Only what has changed: the state of hundreds of slides takes its time to hand over. */
export interface StateChange {
  /** All slides in their order. Slides that only moved are not described again: this says their numbers. */
  readonly slideIds: readonly string[]
  /** The slide to look at, and all that have changed themselves. */
  readonly slides: readonly SlideState[]
  /** Also slides that show a changed layout. How they are now is told when somebody asks for their drawing. */
  readonly redrawnSlideIds: readonly string[]
  /** The slide to look at now: where the change is, or the new one. */
  readonly drawing: SlideDrawing | null
  readonly undo: boolean
  readonly redo: boolean
}

export interface SlideDrawing {
  readonly slideId: string
  readonly svg: string
}

/** How a slide moves in a show. */
export interface SlidePlayback {
  readonly slideId: string
  readonly builds: readonly SlideBuild[]
  /** How it comes, and when it goes by itself. */
  readonly transition: SlideTransition | null
}

export interface DiagramRoute {
  readonly elementId: string
  readonly route: readonly SlidePoint[]
  readonly arrows: { readonly head: boolean; readonly tail: boolean }
  /** How far the line's label moves along. */
  readonly label?: SlidePoint
}
