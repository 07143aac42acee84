import { windowsCode } from "../fonts/windowsCodes.ts"

// What the codes of faces without letters show, from 32 on, as characters that other fonts have; U+FFFD
// where there is none.
const symbol =
  " !∀#∃%&∋()∗+,−./0123456789:;<=>?≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_‾αβχδεφγηιϕκλμνοπθρστυϖωξψζ{|}∼\uFFFD" +
  "\uFFFD".repeat(32) +
  "€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…⏐⎯↵ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓◊〈®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪\uFFFD〉∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭"

// Where Unicode has the very picture only in planes that hardly any font covers, the nearest common one.
const wingdings =
  " ✏✂✁👓🔔📖🕯☎✆✉✉📪📫📬📭📁📂📄📃📑🗄⌛⌨🖱🖲💻🖴💾💾✇✍" +
  "✍✌👌👍👎☜☞☝☟✋☺😐☹💣☠⚐⚑✈☼💧❄✝✞🕈✠✡☪☯ॐ☸♈♉" +
  "♊♋♌♍♎♏♐♑♒♓&&●❍■□◻❑❒⧫⧫◆❖◆⌧⍓⌘❀✿❝❞▯" +
  "⓪①②③④⑤⑥⑦⑧⑨⑩⓿❶❷❸❹❺❻❼❽❾❿❧☙❧☙❧☙❧☙·•" +
  "▪○○○◉◎❍▪◻▴✦★✶✴✹✵⌖⌖⟡⌑⍰✪✰🕐🕑🕒🕓🕔🕕🕖🕗🕘" +
  "🕙🕚🕛↲↳↰↱⬑⬏⬐⬎❧☙❧☙❧☙❧☙❧☙⌫⌦◁➢△▽←➲↑↓←" +
  "→↑↓↖↗↙↘⬅➔⬆⬇⬉⬈⬋⬊⇦⇨⇧⇩⬄⇳⬁⬀⬃⬂▭▫✗✓☒☑⊞"

const wingdings2 =
  " ✎✒🖌🖍✄✂☏☎📄📄📄📄📄📄📄📄📑📋🗑□🖥🖨📠💿📼🖱🖱👍👎☜☞" +
  "☜☞☚☛☚☛☝☟☝☟☝☟☝☟✋✗✓☒☑☒☒⊗⊗⊘⊘&&&&‽‽‽" +
  "‽❦❦❧❧❦❦❧❧⓪①②③④⑤⑥⑦⑧⑨⑩⓿❶❷❸❹❺❻❼❽❾❿\uFFFD" +
  "☉○☽☾¶✝✞🕜🕝🕞🕟🕠🕡🕢🕣🕤🕥🕦🕧❦❧·••●●○○◎⊙◉▪" +
  "▪◾■□□□□▣▣▣▣◆◆◆◆◇◈◈◈◆◆◆⧫⧫◊◊◖◗◓◒■◆" +
  "⬟⬟⬣⬢⬣⬣✚✚✚✚✚✚✚✖✖✖✖✖✖✖✱✱✱✱✱✱✱✱✱✱✱✱" +
  "✱✱✱✱✱✦✦✦✦★✶✶✶✴✴✹✹✧✧✯✶✹✧✧※⁂\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD"

const wingdings3 =
  " ←→↑↓↖↗↙↘⇤⇥↥↧↖↗↙↘↔↕⇠⇢⇡⇣↯↲↳↰↱↰↱↲↳" +
  "↩↪↵↳⇆⇅↹↕⇇⇉⇈⇊↶↷↶↷↻↺\uFFFD⌤⌃⌥␣⍽⇪⇪⇦⇨⇦⇨⇦⇨" +
  "⇦⇨⇦⇨⇦⇨←→↑↓↖↗↙↘↔↕▲▼△▽◀▶◁▷◣◢◤◥◀▶▲\uFFFD" +
  "▼▲▼◀▶◄➤▲▼←→↑↓←→↑↓←→↑↓←→↑↓←→↑↓←→↑" +
  "↓←→↑↓←→←→←→←▬▬▬▬→←→←→←→↑↓⇦⇨⇧⇩←→↑" +
  "↓←→↑↓←→↑↓↲↳↰↱↰↱↲↳←→↑↓↖↗↙↘←→↑↓↖↗↙" +
  "↘⬅➡⬆⬇⬉⬈⬋⬊⇦⇨⇧⇩⇦⇨⇧⇩\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD\uFFFD"

const webdings =
  " 🕷🕸\uFFFD🕶🏆🎖📎💬💬\uFFFD\uFFFD🌶🎗\uFFFD\uFFFD▁□❐◀▶▲▼⏪⏩⏮⏭⏸■●\uFFFD🗳" +
  "🛠🏗🏘🏙🏚🏜🏭🏛🏠🏖🏝🛣🔍🏔👁👂🏞🏕🛤🏟🛳🔊🔇🔉🔈♥⚘💬\uFFFD💬💬💬" +
  "↶✔🚲□🛡📦🚚■🚑ℹ🛩🛰●🕴●🛥🚔↻✕❓🚆🚇🚍⛳⊘⊖🚭💬|💬⚡\uFFFD" +
  "🚹🚺♂♀🚼👽🏋⛷🏂🏌🏊🏄🏍🏎🚘📈🛢💰🏷💳👪🗡👄🗣✯✉✉✉✉📄📄🖼" +
  "🕵🕰🖼🖼📋🗒🗓📖📚🗞📰🗃🗂🖼🎭♫🎹🎙🎧💿🎞📷🎟🎬📽📹📹📻🎚🎛📺💻" +
  "🖥🖱🖥🕹🎮☎☎📟📱☏🖨\uFFFD📁💾🗜🔒🔓🗝📥📤🕳☀🌤🌥🌦☁🌧🌨🌩🌪🌬🌫" +
  "☾🌡🛋🛏🍽🍸🛎🛍🅿♿\uFFFD📌🎓\uFFFD\uFFFD\uFFFD\uFFFD✈🐿🐦🐟🐕🐈\uFFFD\uFFFD\uFFFD\uFFFD🗺🌍🌏🌎🕊"

/** What formula editors take from a face of their own: accents, dots, and signs that the others lack. */
const formulaSigns: Partial<Record<string, string>> = {
  $: "ˆ",
  "%": "˜",
  "&": "˙",
  ":": "∼",
  I: "∩",
  K: "…",
  L: "⋯",
  M: "⋮",
  N: "⋰",
  O: "⋱",
  P: "∥",
  Q: "∵",
  U: "∪",
  V: "△",
  Y: "▱",
  e: "⊙",
  h: "ℏ",
  l: "ℓ",
  m: "∓",
  // An arrow over letters, in parts.
  r: "→",
  s: "←",
  u: "⎯"
}

/** Where a face of dingbats has others than Unicode's block of them, which follows it. */
const otherDingbats: Partial<Record<number, string>> = {
  0x25: "☎",
  0x2a: "☛",
  0x2b: "☞",
  0x48: "★",
  0x6c: "●",
  0x6e: "■",
  0x73: "▲",
  0x74: "▼",
  0x75: "◆",
  0x77: "◗",
  0xa8: "♣",
  0xa9: "♦",
  0xaa: "♥",
  0xab: "♠",
  0xd5: "→",
  0xd6: "↔",
  0xd7: "↕"
}

function dingbatOf(code: number): string | undefined {
  if (code >= 0xac && code <= 0xb5) return String.fromCharCode(0x2460 + code - 0xac)
  if (code <= FIRST || code >= 0xff || (code > 0x7e && code < 0xa1)) return undefined
  const place = code < 0xa0 ? code - 0x20 : code - 0x40
  return otherDingbats[code] ?? String.fromCharCode(0x2700 + place)
}

const FIRST = 32
const NONE = "\uFFFD"

/** The faces by the names that formula editors gave them, too. */
const faces = new Map<string, (code: number) => string | undefined>([
  ...["symbol", "symbol mt", "mt symbol"].map((name) => [name, from(symbol)] as const),
  ["wingdings", from(wingdings)],
  ["wingdings 2", from(wingdings2)],
  ["wingdings 3", from(wingdings3)],
  ["webdings", from(webdings)],
  ...["monotype sorts", "zapfdingbats", "zapf dingbats", "itc zapf dingbats"].map(
    (name) => [name, dingbatOf] as const
  ),
  ["mt extra", (code) => formulaSigns[String.fromCharCode(code)]]
])

function from(characters: string): (code: number) => string | undefined {
  const list = Array.from(characters)
  return (code) => list[code - FIRST]
}

export function isSymbolFace(face: string): boolean {
  return faces.has(face.trim().toLowerCase())
}

/** The characters that a face without letters shows, so that any font can draw them; null for other faces. */
export function symbolCharacters(face: string, characters: readonly string[]): string[] | null {
  const characterOf = faces.get(face.trim().toLowerCase())
  if (!characterOf) return null
  return characters.map((character) => {
    const code = character.charCodeAt(0)
    // Some writers move the codes into the private area.
    const isMoved = code >= 0xf000 && code <= 0xf0ff
    const known = characterOf(isMoved ? code - 0xf000 : windowsCode(code))
    return known && known !== NONE ? known : character
  })
}
