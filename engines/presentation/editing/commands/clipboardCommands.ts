/*
 * Pastes copied drawings and slides into a deck by handing the fields to the clipboard operations
 * in the order these take them, with no checks here.
 */
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { CopiedSlide } from "../clipboard/copySlide.ts"
import { type PastedDrawings, pasteDrawings } from "../clipboard/pasteDrawings.ts"
import { pasteSlide } from "../clipboard/pasteSlide.ts"
import type { CommandsOf } from "./Command.ts"

export interface ClipboardCommands {
  readonly pasteDrawings: PastedDrawings & { readonly slideHandle: SourceHandle }
  /** Null stands for the last slide, if there is any. */
  readonly pasteSlide: {
    readonly afterSlideHandle: SourceHandle | null
    readonly slide: CopiedSlide
  }
}

export const clipboardCommands: CommandsOf<ClipboardCommands> = {
  pasteDrawings: (source, { slideHandle, ...pasted }) => pasteDrawings(source, slideHandle, pasted),
  // The operation goes by the path of a part, so the handle is reduced to it, and null stays null.
  pasteSlide: (source, { afterSlideHandle, slide }) =>
    pasteSlide(source, afterSlideHandle?.partPath ?? null, slide)
}
