/*
 * Runs `cleanSvg` in a real browser over drawings that would run code, lead away or load
 * something, and checks that nothing of the address is left. A last case makes sure that
 * references within a drawing survive.
 */
import { expect, it } from "vitest"
import { cleanSvg } from "./cleanSvg.ts"

/**
 * The assertion looks for a word of this address, so every sample has to contain it.
 */
const evil = "https://evil.example/x"

it.each([
  { what: "a script", svg: `<script>fetch("${evil}")</script>` },
  { what: "a handler", svg: `<g onclick="fetch('${evil}')"/>` },
  { what: "a link", svg: `<a href="${evil}"><text>Open</text></a>` },
  { what: "a picture", svg: `<image href="${evil}"/>` },
  { what: "an old picture", svg: `<image xlink:href="${evil}"/>` },
  { what: "a filter's picture", svg: `<filter><feImage href="${evil}"/></filter>` },
  { what: "a paint", svg: `<path fill="url(${evil}#a)"/>` },
  { what: "a style", svg: `<path style="filter:url('${evil}#a')"/>` },
  { what: "an escaped style", svg: `<path style="mask:\\75rl(${evil})"/>` },
  { what: "an imported sheet", svg: `<style>@import "${evil}";</style>` },
  { what: "a font", svg: `<style>@font-face{font-family:a;src:url(${evil})}</style>` },
  { what: "a rule", svg: `<style>@media all{g{background:URL("${evil}")}}</style>` },
  { what: "a picture set", svg: `<style>g{background:image-set("${evil}" 1x)}</style>` },
  { what: "a variable", svg: `<style>g{--a:url(${evil});background:var(--a)}</style>` },
  { what: "a value with one", svg: `<style>g{background:url(${evil}) var(--a)}</style>` },
  { what: "an animated paint", svg: `<animate attributeName="fill" to="url(${evil})"/>` }
])("a cleaned drawing loads nothing by $what", ({ svg }) => {
  // The circle stands beside each sample to show that cleaning keeps the rest: an empty result
  // would otherwise pass too.
  const cleaned = cleanSvg(`<svg viewBox="0 0 9 9">${svg}<circle r="4"/></svg>`)
  expect(cleaned).toContain("<circle")
  expect(cleaned).not.toContain("evil")
})

it("keeps what a drawing refers to in itself", () => {
  // Written just as the browser writes it back, with closing tags, quotes in `url("#a")` and
  // spaces inside the rule. `toBe` compares the whole string, so another spelling of the same
  // drawing would fail.
  const drawing =
    '<svg viewBox="0 0 9 9"><style>g { fill: url("#a"); }</style><linearGradient id="a"></linearGradient><g><path fill="url(#a)" d="M0 0h9"></path><image href="data:image/png;base64,AA"></image></g></svg>'
  expect(cleanSvg(drawing)).toBe(drawing)
})
