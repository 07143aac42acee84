import DOMPurify, { type Config } from "dompurify"

/** Drawings and their filters; no HTML, no formulas. */
export const SVG_SANITIZE_OPTIONS = {
  USE_PROFILES: { svg: true, svgFilters: true }
} satisfies Config

/** The drawing that a piece of code describes. */
export function renderSvg(content: string): string {
  return content.trim()
}

export function formatSvgRenderError(error: unknown): string {
  return String(error)
}

/**
 * A drawing from outside, without what would run, and without what would load: the maker of a picture must
 * not learn who looks at it, or when.
 */
export function cleanSvg(svg: string): string {
  return (purifier ??= createPurifier()).sanitize(svg, SVG_SANITIZE_OPTIONS)
}

/** One of our own: what it does beyond its options is not meant for others. */
let purifier: ReturnType<typeof DOMPurify> | undefined

function createPurifier(): ReturnType<typeof DOMPurify> {
  const purifier = DOMPurify(window)
  purifier.addHook("afterSanitizeAttributes", (element) => {
    if (element.localName === "style") element.textContent = cleanStyleSheet(element.textContent)
    for (const { name, value } of Array.from(element.attributes)) {
      if (!isInside(element, name, value)) element.removeAttribute(name)
    }
  })
  return purifier
}

function isInside(element: Element, name: string, value: string): boolean {
  // A link would leave the app for wherever it leads.
  if (/(?:^|:)href$/i.test(name)) return element.localName !== "a" && isInsideAddress(value)
  return name === "src" ? isInsideAddress(value) : !loadsFromOutside(value)
}

const isInsideAddress = (address: string): boolean => /^\s*(?:#|data:image\/)/i.test(address)

/** Also of attributes such as `fill`: they hold styles. */
function loadsFromOutside(style: string): boolean {
  // "\75rl(…)" is "url(…)" too. Hardly any honest style has escapes.
  if (/\\[\da-f]/i.test(style)) return true
  const rest = style.replaceAll(/url\(\s*(["']?)(?:#|data:image\/)[^)]*\)/gi, "")
  return /(?:url|src|image|image-set)\(/i.test(rest)
}

function cleanStyleSheet(text: string): string {
  const sheet = new CSSStyleSheet()
  // Leaves out `@import` by itself.
  sheet.replaceSync(text)
  cleanRules(sheet)
  const cleaned = Array.from(sheet.cssRules, ({ cssText }) => cssText).join("\n")
  return cleaned.includes("<") ? "" : cleaned
}

function cleanRules(group: CSSStyleSheet | CSSGroupingRule | CSSKeyframesRule): void {
  for (const rule of Array.from(group.cssRules)) {
    const hasStyle = rule instanceof CSSStyleRule || rule instanceof CSSKeyframeRule
    if (hasStyle) cleanDeclarations(rule.style)
    if (isGroup(rule)) cleanRules(rule)
    else if (!hasStyle) deleteRule(group, rule)
  }
}

function cleanDeclarations(style: CSSStyleDeclaration): void {
  for (const property of Array.from(style)) {
    if (loadsFromOutside(style.getPropertyValue(property))) style.removeProperty(property)
  }
  // With a variable in it, a property such as `background` shows its value only here.
  if (loadsFromOutside(style.cssText)) style.cssText = ""
}

const isGroup = (rule: CSSRule): rule is CSSGroupingRule | CSSKeyframesRule =>
  rule instanceof CSSGroupingRule ||
  rule instanceof CSSKeyframesRule ||
  rule instanceof CSSStyleRule

/** Fonts and the like, which all come from elsewhere. */
function deleteRule(group: CSSStyleSheet | CSSGroupingRule | CSSKeyframesRule, rule: CSSRule) {
  if (!(group instanceof CSSKeyframesRule)) {
    group.deleteRule(Array.from(group.cssRules).indexOf(rule))
  }
}
