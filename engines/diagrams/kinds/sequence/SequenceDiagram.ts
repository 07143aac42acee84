import type { DiagramTexts } from "../../source/readTexts.ts"

export type ParticipantKind =
  | "participant"
  | "actor"
  | "boundary"
  | "control"
  | "entity"
  | "database"
  | "collections"
  | "queue"

export interface Participant {
  readonly id: string
  label: string
  kind: ParticipantKind
  /** The index of the box around it, or -1. */
  readonly group: number
}

export interface ParticipantGroup {
  readonly title: string
  readonly color: string | undefined
}

export type MessageEnd = "none" | "arrow" | "cross" | "open"

export interface Message {
  readonly type: "message"
  readonly from: string
  readonly to: string
  readonly text: string
  readonly isDotted: boolean
  readonly start: MessageEnd
  readonly end: MessageEnd
  /** Its number, where they are counted. */
  readonly number: number | undefined
}

export interface Note {
  readonly type: "note"
  readonly side: "left" | "right" | "over"
  readonly participants: readonly string[]
  readonly text: string
}

/** What happens in turn. A frame opens, may be parted, and closes. */
export type SequenceEvent =
  | Message
  | Note
  | {
      readonly type: "activate" | "deactivate" | "create" | "destroy"
      readonly participant: string
    }
  | { readonly type: "open"; readonly word: string; readonly text: string }
  | { readonly type: "part"; readonly text: string }
  | { readonly type: "close" }

export interface SequenceDiagram extends DiagramTexts {
  readonly participants: ReadonlyMap<string, Participant>
  readonly groups: readonly ParticipantGroup[]
  readonly events: readonly SequenceEvent[]
  /** Whether the participants stand at the foot as well. */
  readonly repeatsHeads: boolean
}
