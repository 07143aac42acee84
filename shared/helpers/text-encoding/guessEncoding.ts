const SAMPLE_BYTES = 64 * 1024

/** The letters that are met most, beside those of ASCII. Of equals, the first one is taken. */
const encodings: readonly (readonly [name: string, letters: string])[] = [
  ["windows-1252", "äöüßéèêëàâçîïôûùñáíóúåøæãõ"],
  ["windows-1250", "ąćęłńóśźżáčďéěíňřšťúůýžőűöü"],
  ["windows-1254", "ışğçöüâ"],
  ["windows-1251", "оеаинтсрвлкмдпуяыьгзбчйі"],
  ["koi8-r", "оеаинтсрвлкмдпуяыьгзбчй"],
  ["windows-1253", "αοιετνσηρκπμλυςίάόέήω"],
  ["windows-1255", "יוהלאתרמבשנםחק"],
  ["windows-1256", "ايلنمرتبوهدسعفةكق"],
  ["shift_jis", "のにはをたがでてとしれさいうるなかっまスルトンリーア、。"],
  ["euc-jp", "のにはをたがでてとしれさいうるなかっまスルトンリーア、。"],
  [
    "gb18030",
    "的一是不了在人有我他这中大来上国个到说们为子和地出道也时年得就那要下以生会自着去，。"
  ],
  ["big5", "的一是不了在人有我他這中大來上國個到說們為子和地出道也時年得就那要下以生會自著去，。"],
  ["euc-kr", "이다는의에을가고하지기한로사어그나자아리시도을를은서정인해"]
]

/** How a text is most likely written that is no sound UTF-8. Null for what is no text. */
export function guessEncoding(bytes: Uint8Array): string | null {
  const [mark, other] = bytes
  if (mark === 0xff && other === 0xfe) return "utf-16le"
  if (mark === 0xfe && other === 0xff) return "utf-16be"
  const first = bytes.findIndex((byte) => byte === 0 || byte > 0x7f)
  // What is written in two bytes begins at an even place.
  const start = Math.max(0, first - 64) & ~1
  const sample = bytes.subarray(start, start + SAMPLE_BYTES)
  if (sample.includes(0)) return bytes.length % 2 === 0 ? guessUtf16(sample) : null
  // Texts have tabs, line ends and colours of terminals.
  const controls = sample.filter((byte) => byte < 7 || (byte > 13 && byte < 27))
  if (controls.length * 100 > sample.length) return null
  if (isBrokenUtf8(sample)) return "utf-8"
  const ratings = encodings.map(([name, letters]) => rate(sample, name, letters))
  return encodings[ratings.indexOf(Math.max(...ratings))]![0]
}

/** As logs are that several programs write, or that begin in the middle. */
function isBrokenUtf8(sample: Uint8Array): boolean {
  const others = new TextDecoder("utf-8").decode(sample).match(/[^\0-\x7f]/gu) ?? []
  return others.filter((character) => character === "\uFFFD").length * 10 < others.length
}

/** Most texts have many signs of ASCII, whose other byte is 0. */
function guessUtf16(sample: Uint8Array): string | null {
  const zeros = [0, 0]
  sample.forEach((byte, index) => {
    if (byte === 0) zeros[index % 2]! += 1
  })
  const [high, low] = zeros as [number, number]
  if (Math.min(high, low) > 0) return null
  return Math.max(high, low) * 8 < sample.length ? null : high > 0 ? "utf-16be" : "utf-16le"
}

/** The part of the other characters that are frequent letters, less those that look odd. */
function rate(sample: Uint8Array, encoding: string, letters: string): number {
  let text: string
  try {
    text = new TextDecoder(encoding, { fatal: true }).decode(sample, { stream: true })
  } catch {
    return -Infinity
  }
  const count = text.match(/[^\0-\x7f]/gu)?.length ?? 0
  // Nobody mixes two scripts in one word.
  const isLatin = /\p{Script=Latin}/u.test(letters)
  const frequent = isLatin
    ? new RegExp(`(?<=[a-z])[${letters}]|[${letters}](?=[a-z])`, "giu")
    : new RegExp(`(?<![a-z])[${letters}](?![a-z])`, "gu")
  const odd = /[^\0-\x7f\p{L}\p{P}\s]|(?<=\p{Ll})\p{Lu}/gu
  return ((text.match(frequent)?.length ?? 0) - (text.match(odd)?.length ?? 0)) / Math.max(1, count)
}
