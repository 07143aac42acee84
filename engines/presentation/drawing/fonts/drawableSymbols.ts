import { symbolCharacters } from "../../../metafile/index.ts"
import { rememberLatest } from "../../base/rememberLatest.ts"

/**
 * In the faces of signs an "à" is an arrow. Hardly anyone but the author has them, so their texts are written
 * with the characters that every font shows alike.
 */
export function drawableSymbols(text: string, face: string | undefined): string {
  if (face === undefined || !isSymbolFace(face)) return text
  return symbolCharacters(face, Array.from(text))!.join("")
}

/** What PowerPoint leaves of "-->", "<--", "==>" and "<==", always as a run of its own. */
const ARROW = /^[àßèç]$/
const MOVED_SIGNS = /[\uf000-\uf0ff]+/g

/**
 * A run may name a face for its signs beside the one for its letters. PowerPoint keeps that name on all that is
 * typed behind an arrow, so letters and numbers stay what they are.
 */
export function withDrawableSigns(text: string, signFace: string | undefined): string {
  if (signFace === undefined || !isSymbolFace(signFace)) return text
  if (ARROW.test(text)) return drawableSymbols(text, signFace)
  return text.replace(MOVED_SIGNS, (signs) => drawableSymbols(signs, signFace))
}

const isSymbolFace = rememberLatest((face: string) => symbolCharacters(face, []) !== null)
