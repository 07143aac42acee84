import { symbolCharacters } from "../../../metafile/index.ts"
import { rememberLatest } from "../../rememberLatest.ts"

/**
 * In the faces of signs an "à" is an arrow. Hardly anyone but the author has them, so their texts are written
 * with the characters that every font shows alike. `faces` are asked in turn.
 */
export function drawableSymbols(text: string, faces: readonly (string | undefined)[]): string {
  const face = faces.find((face) => face !== undefined && isSymbolFace(face))
  return face === undefined ? text : symbolCharacters(face, Array.from(text))!.join("")
}

const isSymbolFace = rememberLatest((face: string) => symbolCharacters(face, []) !== null)
