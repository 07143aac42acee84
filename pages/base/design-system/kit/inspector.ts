/** Marks that let a developer tool tell which component drew an element, and with which props. */
const DESIGN_SYSTEM_COMPONENT_ATTR = "data-sivo-component"
const DESIGN_SYSTEM_PROPS_ATTR = "data-sivo-props"
const DESIGN_SYSTEM_SOURCE_ATTR = "data-sivo-source"
const DESIGN_SYSTEM_TONE_ATTR = "data-sivo-tone"
const DESIGN_SYSTEM_CLASSNAME_OVERRIDE_ATTR = "data-sivo-classname-override"

type InspectorAttrs = Readonly<Record<`data-sivo-${string}`, string>>

const noAttrs: InspectorAttrs = {}
let isExposed = false

/** For the developer tools. Elements that are drawn already keep what they have. */
export function exposeDesignSystemInspectorAttrs(isAllowed: boolean): void {
  isExposed = isAllowed
}

function canExposeDesignSystemInspectorAttrs(): boolean {
  return isExposed
}

/** Spread onto the element that a component draws. Empty unless the developer tools ask for it. */
export function getDesignSystemInspectorAttrs(
  componentName: string,
  props: Readonly<Record<string, unknown>> = {},
  options: { readonly tone?: string | undefined } = {}
): InspectorAttrs {
  if (!canExposeDesignSystemInspectorAttrs()) return noAttrs
  const { tone } = options
  return {
    ...(hasClassNameOverride(props) && { [DESIGN_SYSTEM_CLASSNAME_OVERRIDE_ATTR]: "true" }),
    [DESIGN_SYSTEM_COMPONENT_ATTR]: componentName,
    [DESIGN_SYSTEM_PROPS_ATTR]: JSON.stringify(getSerializableProps(props)),
    [DESIGN_SYSTEM_SOURCE_ATTR]: "@quorvel/ui",
    ...(tone && tone !== "default" && { [DESIGN_SYSTEM_TONE_ATTR]: tone })
  }
}

function hasClassNameOverride(props: Readonly<Record<string, unknown>>): boolean {
  return Boolean(props["className"] || props["class"])
}

/** Plain values only: elements, handlers and refs would be noise, or could not be written at all. */
function getSerializableProps(
  props: Readonly<Record<string, unknown>>
): Readonly<Record<string, unknown>> {
  return Object.fromEntries(Object.entries(props).filter(([, value]) => isPlain(value)))
}

function isPlain(value: unknown): boolean {
  if (Array.isArray(value)) return value.every(isPlain)
  if (typeof value !== "object" || value === null) {
    return value === null || ["string", "number", "boolean"].includes(typeof value)
  }
  return Object.getPrototypeOf(value) === Object.prototype && Object.values(value).every(isPlain)
}
