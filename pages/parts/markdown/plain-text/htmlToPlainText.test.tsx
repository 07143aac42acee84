/*
 * Runs pairs of HTML and expected text through the conversion: line breaks, blank lines, dropped
 * markup, and entities that are decoded just once.
 */
import { expect, it } from "vitest"
import { htmlToPlainText } from "./htmlToPlainText.ts"

it.each([
  ["", ""],
  ["<p>One  </p>\n\n\n<p>two<br/>three</p>", "One\n\ntwo\nthree"],
  [
    "&#65;&#X42; &amp;lt; &hellip; &nosuch; &#xD800; &#38;#65;",
    "AB &lt; … &nosuch; &#xD800; &#65;"
  ],
  ['1 < 2 <b title="a">bold</b> <!-- no -->', "1 < 2 bold"]
])("reads %j", (html, text) => {
  expect(htmlToPlainText(html)).toBe(text)
})
