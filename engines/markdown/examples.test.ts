/*
 * Runs the parser on the examples of the commonmark-spec package and on the fixtures for GitHub
 * Flavored Markdown, and compares the HTML that is made of each tree. The specification's examples
 * run twice: once with both extensions off, where each must match, and once with the default
 * options, where a short list may differ.
 */
import collection from "commonmark-spec"
import { describe, expect, it } from "vitest"
import {
  autolinkExamples,
  strikethroughExamples,
  tableExamples,
  taskExamples
} from "./fixtures/gfmExamples.ts"
import { toHtml } from "./fixtures/toHtml.ts"
import { parseMarkdown } from "./index.ts"

/**
 * The examples write a tab as an arrow. Both sides need the replacement, as tabs may also stay in
 * the expected HTML.
 */
const examples = collection.tests.map(({ number, section, markdown, html }) => ({
  number,
  section,
  markdown: markdown.replaceAll("→", "\t"),
  html: html.replaceAll("→", "\t")
}))

describe("CommonMark", () => {
  it.each(examples)("$section, example $number", ({ markdown, html }) => {
    const tree = parseMarkdown(markdown, { gfmExtensions: false, mathExtensions: false })
    expect(toHtml(tree)).toBe(html)
  })

  it("reads alike with the extensions, except for bare addresses", () => {
    const differing = examples.filter(
      ({ markdown, html }) => toHtml(parseMarkdown(markdown)) !== html
    )
    // The list is exact and in the order of the collection, so an example that stops differing
    // fails the test too.
    expect(differing.map(({ markdown }) => markdown)).toEqual([
      "<https://foo.bar/baz bim>\n",
      "< https://foo.bar >\n",
      "https://example.com\n",
      "foo@bar.example.com\n"
    ])
  })
})

describe.each([
  { extension: "tables", examples: tableExamples },
  { extension: "tasks", examples: taskExamples },
  { extension: "strikethrough", examples: strikethroughExamples },
  { extension: "bare addresses", examples: autolinkExamples }
])("GitHub Flavored Markdown: $extension", ({ examples }) => {
  it.each(examples)("$shows", ({ markdown, html }) => {
    expect(toHtml(parseMarkdown(markdown))).toBe(html)
  })
})
