import { symbolCharacters } from "../../../metafile/index.ts"

/**
 * In the faces of signs an "à" is an arrow. Hardly anyone but the author has them, so their texts are written
 * with the characters that every font shows alike. `faces` are asked in turn.
 */
export function drawableSymbols(text: string, faces: readonly (string | undefined)[]): string {
  for (const face of faces) {
    const characters = face === undefined ? null : symbolCharacters(face, Array.from(text))
    if (characters) return characters.join("")
  }
  return text
}
