import { z } from "zod"
import { componentSpecs, type ComponentSpec } from "./componentSpecs.ts"
import { describeForModel } from "./describeForModel.ts"

interface JsonSchema {
  readonly [keyword: string]: unknown
  readonly properties?: Readonly<Record<string, unknown>>
}

/** Stands for any one component of the library, inside `definitions`. */
const anyComponent = { $ref: "#/definitions/LLMUIComponent" }

/** The schema of a component's props, which then may hold a text or other components. */
export function addChildren(
  schema: JsonSchema,
  description = "Child text or child components rendered inside this component."
): JsonSchema {
  const children = {
    anyOf: [{ type: "string" }, { type: "array", items: anyComponent }],
    description
  }
  return { ...schema, properties: { ...schema.properties, children } }
}

/** What a model may write as an interface, in the words of JSON Schema. */
export function createComponentJsonSchema(): JsonSchema {
  const components = Object.entries<ComponentSpec>(componentSpecs).map(([name, spec]) => {
    const { $schema: _, ...props } = z.toJSONSchema(spec.props, { io: "input" }) as JsonSchema
    return {
      type: "object",
      description: describeForModel(spec.description, spec.props),
      properties: { name: { const: name }, props: spec.hasChildren ? addChildren(props) : props },
      required: ["name"]
    }
  })
  return { ...anyComponent, definitions: { LLMUIComponent: { anyOf: components } } }
}
