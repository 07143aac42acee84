/*
 * Checks where a text is cut into fields and body, and how the fields are read, including a block
 * that YAML refuses.
 */
import { expect, it } from "vitest"
import { splitFrontMatter } from "./splitFrontMatter.ts"

// The value with a colon makes YAML fail and is read line by line instead. A block of mere words
// parses to a string, so it gives no fields but is still cut off the body.
it.each([
  { when: "there is none", text: "# Berths\n---\n", fields: {}, body: "# Berths\n---\n" },
  {
    when: "it has values of several kinds",
    text: "---\nname: berths\nversion: 2\ntags: [a, b]\n---\n\n# Berths",
    fields: { name: "berths", version: 2, tags: ["a", "b"] },
    body: "\n# Berths"
  },
  {
    when: "it comes from another system",
    text: "\uFEFF---\r\nname: berths\r\n---\r\nText\r\n",
    fields: { name: "berths" },
    body: "Text\n"
  },
  {
    when: "a value holds a colon",
    text: "---\nname: berths\ndescription: Asks for a berth: where and when\n---\nText",
    fields: { name: "berths", description: "Asks for a berth: where and when" },
    body: "Text"
  },
  { when: "it is empty", text: "---\n---\nText", fields: {}, body: "Text" },
  { when: "it never ends", text: "---\nname: berths\n", fields: {}, body: "---\nname: berths\n" },
  { when: "it is no record", text: "---\njust words\n---\nText", fields: {}, body: "Text" }
])("splits a text when $when", ({ text, fields, body }) => {
  // `source` is left out of the comparison.
  expect(splitFrontMatter(text)).toMatchObject({ fields, body })
})
