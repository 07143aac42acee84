import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import type { WrittenSound } from "./ArtifactWriter.ts"

/** What the encoder's process is told. */
export type ToEncoder =
  /** The first one. Files that are there already go on behind their last whole page. */
  | {
      readonly type: "open"
      readonly libraryPath: string
      readonly files: readonly ArtifactFile[]
    }
  /** Sound for whole packets, of which the first has this number. Missing ones before it are silence. */
  | {
      readonly type: "frames"
      readonly channel: DesktopAudioChannel
      readonly first: number
      readonly pcm: Uint8Array
    }
  /** Brings what was written to the disk. */
  | { readonly type: "sync"; readonly id: number }
  | { readonly type: "finalize" }
  /** Nothing is wanted of it any more. */
  | { readonly type: "leave" }

export interface ArtifactFile {
  readonly channel: DesktopAudioChannel
  readonly filePath: string
}

/** What it answers. */
export type FromEncoder =
  /** All packets before this one are in the file, whatever happens to the process. */
  | {
      readonly type: "written"
      readonly channel: DesktopAudioChannel
      readonly nextPacket: number
    }
  | { readonly type: "opened" }
  /** There is no room for its sound, which waits for some. */
  | { readonly type: "held_up"; readonly channel: DesktopAudioChannel }
  | { readonly type: "synced"; readonly id: number }
  | {
      readonly type: "failed"
      readonly channel: DesktopAudioChannel
      readonly error: Readonly<Record<string, unknown>>
    }
  | { readonly type: "finalized"; readonly files: readonly FinalizedFile[] }

export interface FinalizedFile extends WrittenSound {
  readonly channel: DesktopAudioChannel
}
