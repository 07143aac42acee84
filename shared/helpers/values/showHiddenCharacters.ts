/** Emojis need characters that can't be seen. So do scripts that join their letters, where they change the look. */
const NEEDED = String.raw`\p{RGI_Emoji}|(?<=[\p{Script=Arabic}[\p{M}--\p{Script=Inherited}]])[\u200c\u200d]`
/** Nothing of them is seen, or they turn the direction of the text. */
const HIDDEN = String.raw`\p{Default_Ignorable_Code_Point}\p{Zl}\p{Zp}\u2800\ufff9-\ufffb`

const inText = new RegExp(String.raw`(${NEEDED})|\r(?!\n)|[${HIDDEN}[\p{Cc}--[\n\r\t]]]`, "gv")
const inLine = new RegExp(String.raw`(${NEEDED})|[${HIDDEN}\p{Cc}]`, "gv")

/**
 * For all that somebody allows, such as a command or a file: what is hidden in it stands there as what it
 * is, "‹U+202E›", so that nothing reads as something else. Names and addresses are a "line": line ends are
 * hidden there, too.
 */
export const showHiddenCharacters = (text: string, form: "text" | "line" = "text"): string =>
  text.replace(
    form === "line" ? inLine : inText,
    (character, needed: string | undefined) => needed ?? `‹U+${toHex(character)}›`
  )

const toHex = (character: string): string =>
  character.codePointAt(0)!.toString(16).toUpperCase().padStart(4, "0")
