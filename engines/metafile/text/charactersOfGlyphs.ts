import { isSymbolFace } from "./symbolCharacters.ts"

/**
 * What the first glyphs of Arial, Times New Roman, Courier New and many others show: the old character set of
 * the Mac, and what that lacks of Windows' own. The first three show nothing.
 */
const common = Array.from(
  "   " +
    " !\"#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~" +
    "ÄÅÇÉÑÖÜáàâäãåçéèêëíìîïñóòôöõúùûü†°¢£§•¶ß®©™´¨≠ÆØ∞±≤≥¥µ∂∑∏π∫ªºΩæø" +
    "¿¡¬√ƒ≈∆«»… ÀÃÕŒœ–—“”‘’÷◊ÿŸ⁄€‹›ﬁﬂ‡·‚„‰ÂÊÁËÈÍÎÏÌÓÔ\uFFFDÒÚÛÙıˆ˜¯˘˙˚¸˝˛ˇ" +
    "ŁłŠšŽž¦ÐðÝýÞþ−×¹²³½¼¾₣ĞğİŞşĆćČčđ"
)
/** Faces without letters have a glyph for each code, from the blank on; here in the private area. */
const GLYPH_TO_CODE = 0xf000 + 29

/** The characters of glyphs whose font isn't there, by the order that most fonts share. */
export function charactersOfGlyphs(face: string, glyphs: readonly number[]): readonly string[] {
  return isSymbolFace(face)
    ? glyphs.map((glyph) => String.fromCharCode(glyph + GLYPH_TO_CODE))
    : glyphs.map((glyph) => common[glyph] ?? "\uFFFD")
}
