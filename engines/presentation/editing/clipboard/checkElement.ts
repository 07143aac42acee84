import { presetColorHex } from "../../../office-files/index.ts"
import { ATTRIBUTE_TYPES, isTableStyleId } from "./attributeTypes.ts"
import { ALIKE_ELEMENTS, DRAWING_RULES, RULE_LISTS } from "./drawingSchema.ts"
import { findGuideFault } from "./findGuideFault.ts"
import { findTableFault } from "./findTableFault.ts"
import { type PortableElement, withDescendants } from "./PortableElement.ts"
import { SLIDE_LISTS, SLIDE_RULES } from "./slideSchema.ts"

interface Rule {
  readonly attributes: ReadonlyMap<string, AttributeRule>
  /** Of the children's names, each with a semicolon behind it. */
  readonly content: RegExp
  /** Children that have the rules of another name. */
  readonly ruleOf: ReadonlyMap<string, string>
  /** In their order: of each list an element has one or none. */
  readonly slots: readonly (readonly string[])[]
}

interface AttributeRule {
  readonly isRequired: boolean
  readonly judge: (value: string) => string | undefined
}

let rules: ReadonlyMap<string, Rule> | undefined

function readRules(): ReadonlyMap<string, Rule> {
  const lists = { ...RULE_LISTS, ...SLIDE_LISTS }
  const lines = (DRAWING_RULES + SLIDE_RULES).split("\n").filter((line) => line !== "")
  const known = new Map(
    lines.map((line) => {
      const [head = "", content = ""] = line
        .replaceAll(/\$(\w+)/g, (_, list: string) => lists[list]!)
        .split(" = ")
      const [name = "", ...attributes] = head.split(" ")
      return [name, { attributes: new Map(attributes.map(readAttribute)), ...readContent(content) }]
    })
  )
  for (const [name, others] of Object.entries(ALIKE_ELEMENTS)) {
    for (const other of others.split(" ")) known.set(other, known.get(name)!)
  }
  return known
}

function readAttribute(written: string): [string, AttributeRule] {
  const [, name, optional, type = ""] = /^(.+?)(\?)?:([^:]+)$/.exec(written)!
  const choices = new Set(type.split("|"))
  const judge =
    ATTRIBUTE_TYPES.get(type) ?? ((value: string) => (choices.has(value) ? value : undefined))
  return [name!, { isRequired: optional === undefined, judge }]
}

function readContent(written: string): Omit<Rule, "attributes"> {
  const ruleOf = new Map<string, string>()
  const names = written.replaceAll(/([\w:]+)>(\w+)/g, (_, child: string, rule: string) => {
    ruleOf.set(child, rule)
    return child
  })
  const slots = names.split(" ").map((slot) => slot.match(/\w+:\w+/g) ?? [])
  const pattern = names.replaceAll(/\w+:\w+/g, (child) => `(?:${child};)`).replaceAll(" ", "")
  return { content: new RegExp(`^${pattern}$`), ruleOf, slots }
}

/** The names of an element's children in their order, those together that exclude each other. */
export const childSlots = (name: string): Rule["slots"] => {
  rules ??= readRules()
  return rules.get(name)?.slots ?? []
}

export interface CheckOptions {
  /** Takes away attributes that the standard doesn't know, rather than refuse the element. */
  readonly isTolerant?: boolean
}

/**
 * What is wrong with an element or anything in it, after the rules of pasted drawings. Extensions that they don't
 * know are taken away, since nobody has to understand any, and values are written as in usual files.
 */
export function findElementFault(
  element: PortableElement,
  options: CheckOptions = {},
  ruleName = element.name
): string | undefined {
  const { name, attributes } = element
  rules ??= readRules()
  const rule = rules.get(ruleName)
  if (!rule) return `${name} can't be pasted`
  for (const [key, value] of attributes) {
    const judged = rule.attributes.get(key)?.judge(value)
    if (judged !== undefined) attributes.set(key, judged)
    else if (options.isTolerant) attributes.delete(key)
    else return `${name} can't have ${key}="${value}"`
  }
  for (const [key, { isRequired }] of rule.attributes) {
    if (isRequired && !attributes.has(key)) return `${name} needs ${key}`
  }
  const extensions = element.children.filter(isList)
  element.children = element.children.filter((child) => !isList(child)).map(withoutColorName)
  const names = element.children.map((child) => `${child.name};`).join("")
  if (!rule.content.test(names)) return `${name} can't hold what is in it`
  for (const child of element.children) {
    const fault = findElementFault(child, options, rule.ruleOf.get(child.name))
    if (fault !== undefined) return fault
  }
  element.children.push(...knownExtensions(name, extensions))
  return findTextFault(element) ?? findMeaningFault(element)
}

const isList = ({ name }: PortableElement): boolean => name.endsWith(":extLst")

/** Names of colours are spelt in ways that no two programs agree on. */
function withoutColorName(element: PortableElement): PortableElement {
  const hex =
    element.name === "a:prstClr" ? presetColorHex(element.attributes.get("val") ?? "") : undefined
  return hex === undefined
    ? element
    : { ...element, name: "a:srgbClr", attributes: new Map([["val", hex]]) }
}

/** Where text stands; what stands elsewhere is no part of the drawing. */
function findTextFault(element: PortableElement): string | undefined {
  const { name, text } = element
  if (name === "a:t" || name === "p:attrName") return undefined
  if (name === "a:tableStyleId") {
    return isTableStyleId(text) ? undefined : `${name} names no table style`
  }
  if (text.trim() !== "") return `${name} can't hold text`
  element.text = ""
  return undefined
}

/** What no schema says, and programs refuse all the same. */
function findMeaningFault(element: PortableElement): string | undefined {
  if (element.name === "a:custGeom") return findGuideFault(element)
  if (element.name === "a:tbl") return findTableFault(element)
  if (element.name === "p:timing") return findTimingFault(element)
  return undefined
}

/** Steps wait for each other by their numbers. */
function findTimingFault(timing: PortableElement): string | undefined {
  const numbersOf = (wanted: string, attribute: string) =>
    withDescendants(timing).flatMap(({ name, attributes }) =>
      name === wanted ? (attributes.get(attribute) ?? []) : []
    )
  const steps = numbersOf("p:cTn", "id")
  const known = new Set(steps)
  const isClear =
    known.size === steps.length && numbersOf("p:tn", "val").every((step) => known.has(step))
  return isClear ? undefined : "p:timing has steps that can't be told apart"
}

/** By the element whose they are: what they are marked with, and the one element in them, which has a rule. */
const EXTENSIONS: Readonly<Record<string, readonly [uri: string, content: string]>> = {
  "a:blip": ["{96DAC541-7B7A-43D3-8B79-37D633B846F1}", "asvg:svgBlip"],
  "p:cNvPr": ["{C183D7F6-B498-43B3-948B-1728B52AA6E4}", "adec:decorative"],
  "a:hlinkClick": ["{A12FA001-AC4F-418D-AE19-62706E023703}", "ahyp:hlinkClr"]
}

function knownExtensions(
  parent: string,
  lists: readonly PortableElement[]
): readonly PortableElement[] {
  const [uri, content] = EXTENSIONS[parent] ?? []
  const known = lists
    .flatMap(({ children }) => children)
    .find((extension) => extension.attributes.get("uri") === uri)
  const [child, ...others] = known?.children ?? []
  if (!child || others.length > 0 || child.name !== content || findElementFault(child)) return []
  const extension = { ...known!, attributes: new Map([["uri", uri!]]) }
  return [{ name: "a:extLst", attributes: new Map(), children: [extension], text: "" }]
}
