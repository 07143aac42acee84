/*
 * Adds, replaces and crops pictures and sets, crops or clears backgrounds. Handlers mostly put the
 * fields in the order that the operations take; adding a picture also checks its frame and rounds
 * it. The next model is in each case what the operation returns.
 */
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { PictureInsets } from "../../writing/writeCrop.ts"
import {
  type AuthoringBackground,
  clearBackground,
  cropBackground,
  setBackground
} from "../backgroundOperations.ts"
import {
  addPicture,
  type NewPicture,
  replaceImageBytes,
  updatePictureCrop
} from "../pictureOperations.ts"
import type { CommandsOf } from "./Command.ts"
import { requireFrame, wholeFrame } from "./validators.ts"

/** Handles of backgrounds name a slide, a layout or a master. */
export interface PictureCommands {
  readonly addPicture: NewPicture & { readonly slideHandle: SourceHandle }
  /** Without a description the picture keeps that of the one before. */
  readonly replaceImage: {
    readonly handle: SourceHandle
    readonly bytes: Uint8Array
    readonly description?: string
  }
  readonly setPictureCrop: PictureInsets & { readonly handle: SourceHandle }
  readonly clearPictureCrop: { readonly handle: SourceHandle }
  readonly setBackground: {
    readonly handle: SourceHandle
    readonly background: AuthoringBackground
  }
  /** Of the picture that shows there now. */
  readonly cropBackground: { readonly handle: SourceHandle; readonly crop: PictureInsets }
  readonly clearBackground: { readonly handle: SourceHandle }
}

export const pictureCommands: CommandsOf<PictureCommands> = {
  addPicture(source, { slideHandle, ...picture }) {
    // Without isFlat a picture needs a width and a height above 0.
    requireFrame(picture, "addPicture")
    // The rounded frame is spread last so that it wins over the fractions in picture: an offsetX
    // of 10.6 goes on as 11.
    return addPicture(source, slideHandle.partPath, { ...picture, ...wholeFrame(picture) })
  },
  replaceImage: (source, { handle, bytes, description }) =>
    replaceImageBytes(source, handle, bytes, description),
  setPictureCrop: (source, { handle, ...crop }) => updatePictureCrop(source, handle, crop),
  // Clearing is a crop without insets: the operation behind setPictureCrop gets an empty object in
  // place of the command's own.
  clearPictureCrop: (source, { handle }) => updatePictureCrop(source, handle, {}),
  setBackground: (source, { handle, background }) => setBackground(source, handle, background),
  cropBackground: (source, { handle, crop }) => cropBackground(source, handle, crop),
  clearBackground: (source, { handle }) => clearBackground(source, handle)
}
