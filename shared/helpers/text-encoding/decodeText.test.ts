/*
 * Checks that text is recovered from bytes whose encoding nobody names, and that other bytes give
 * null. `encode` turns the samples into legacy bytes by running the platform's decoder backwards.
 * The remaining tables cover byte-order marks, damaged UTF-8 and files cut short.
 */
import { expect, it } from "vitest"
import { decodeText } from "./decodeText.ts"

/**
 * Each key is both the decoder's label and the name expected back. Some texts appear under two
 * encodings, so only their bytes tell them apart.
 */
const texts: Readonly<Record<string, string>> = {
  "windows-1252": "Liste für München: Größe 5 °C, Öl – 3 €\nÀ la carte, déjà vu, ça va\n",
  "windows-1250": "Příliš žluťoučký kůň úpěl ďábelské ódy\nZażółć gęślą jaźń\n",
  "windows-1254": "Şişli'de yağmurlu bir gün, ışık ve gölge\n",
  "windows-1251": "Список покупок: молоко, хлеб и чай.\n",
  "koi8-r": "Список покупок: молоко, хлеб и чай.\n",
  "windows-1253": "Ο κατάλογος για το σούπερ μάρκετ: γάλα, ψωμί\n",
  "windows-1255": "רשימת קניות: חלב, לחם ותה\n",
  "windows-1256": "قائمة التسوق: الحليب والخبز والشاي\n",
  shift_jis: "買い物のリスト：牛乳とパンを買ってください。\n",
  "euc-jp": "買い物のリスト：牛乳とパンを買ってください。\n",
  gb18030: "购物清单：我们要去买牛奶和面包，还有一些茶。\n",
  big5: "購物清單：我們要去買牛奶和麵包，還有一些茶。\n",
  "euc-kr": "쇼핑 목록: 우유와 빵을 사고 차도 사야 한다.\n"
}

/** The platform writes UTF-8 alone. */
function encode(text: string, encoding: string): Buffer {
  const decoder = new TextDecoder(encoding)
  const bytesOf = new Map<string, readonly number[]>()
  for (let first = 0; first < 256; first++) {
    for (let second = 255; second >= 0; second--) {
      const pair = decoder.decode(Uint8Array.of(first, second))
      // In a single-byte encoding each pair gives two characters, so only the single bytes below
      // enter the map.
      if (Array.from(pair).length === 1) bytesOf.set(pair, [first, second])
    }
    bytesOf.set(decoder.decode(Uint8Array.of(first)), [first])
  }
  // A character missing from the map would end up as a 0 byte, so a sample may only use what its
  // encoding can write.
  return Buffer.from(Array.from(text).flatMap((character) => bytesOf.get(character)!))
}

it.each(Object.entries(texts))("reads %s", (encoding, text) => {
  expect(decodeText(encode(text, encoding), true)).toEqual({ text, encoding })
})

const utf16 = Buffer.from("id;name\n1;Zoë\n", "utf16le")

// The mark stays in UTF-8 text but is dropped from UTF-16. `swap16` works in place, hence the copy
// of `utf16`.
it.each([
  { what: "UTF-8 with a mark", bytes: Buffer.from("\uFEFFä"), shown: { text: "\uFEFFä" } },
  {
    what: "UTF-16 with a mark",
    bytes: Buffer.concat([Buffer.from([0xff, 0xfe]), utf16]),
    shown: { text: "id;name\n1;Zoë\n", encoding: "utf-16le" }
  },
  {
    what: "UTF-16 without one, the other way round",
    bytes: Buffer.from(utf16).swap16(),
    shown: { text: "id;name\n1;Zoë\n", encoding: "utf-16be" }
  },
  {
    what: "UTF-8 that begins in a character",
    bytes: Buffer.from(`ö${"ä".repeat(20)}`).subarray(1),
    shown: { text: `\uFFFD${"ä".repeat(20)}`, encoding: "utf-8" }
  },
  { what: "a text with a NUL", bytes: Buffer.from("a\0b"), shown: null },
  { what: "a picture", bytes: Buffer.from("89504e470d0a1a0a0000000d49484452", "hex"), shown: null },
  { what: "packed bytes", bytes: Buffer.from("1f8b0808a3d2f1650203e9ff8d1c", "hex"), shown: null }
])("reads $what", ({ bytes, shown }) => {
  expect(decodeText(bytes, true)).toEqual(shown)
})

it.each([
  { what: "its last line", bytes: "one\ntwo ä", text: "one\n" },
  { what: "half a character of its only line", bytes: "one ä", text: "one " }
])("leaves out of a beginning $what", ({ bytes, text }) => {
  // Dropping the last byte halves the "ä", which the streaming decoder holds back. "one\ntwo " is
  // then cut after its line break, while "one " has none and stays.
  expect(decodeText(Buffer.from(bytes).subarray(0, -1), false)).toEqual({ text })
})
