/*
 * Checks payloads of unknown shape and sorts them into three kinds: elements to draw, citations
 * and tool references. The schemas are tried in turn, and their `type` literals differ, so a
 * payload fits one at most. What fits none comes out as undefined. Component trees pass a depth
 * check before their own schema runs.
 */
import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { llmUIComponentSchema } from "#shared/records/generated-ui/index.ts"

/** Deeper ones are refused before the schema, which calls itself, sees them. */
export const MAX_RENDER_COMPONENT_DEPTH = 50

const renderComponentSchema = z
  .unknown()
  .refine((component) => !exceedsMaxRenderComponentDepth(component))
  .pipe(llmUIComponentSchema)

/**
 * Loose objects let fields through that are not named here, so an extra attribute does not cost
 * the whole element.
 */
const clientCustomElementSchema = z.discriminatedUnion("type", [
  z.looseObject({
    type: z.literal("image"),
    attributes: z.looseObject({ referenceId: z.string() })
  }),
  z.looseObject({
    type: z.literal(["image-gallery", "link-cards"]),
    attributes: z.looseObject({ referenceIds: z.array(z.string()) })
  }),
  z.looseObject({
    type: z.literal("table-metadata"),
    attributes: z.looseObject({ title: z.string() })
  }),
  z.looseObject({
    type: z.literal("render_component"),
    attributes: z.looseObject({ component: renderComponentSchema })
  })
])

/** Something in an answer that the page draws by itself. */
export type ClientCustomElement = z.infer<typeof clientCustomElementSchema>

const toolReferenceSchema = z.looseObject({
  description: z.string().nullish(),
  favicon: z.string().nullish(),
  title: z.string(),
  url: z.string()
})
/** A page that a tool has used. */
export type ToolReference = z.infer<typeof toolReferenceSchema>

/**
 * The ids must be all strings or all numbers; a mixed list is refused.
 */
const ragReferenceSchema = z.object({
  type: z.literal("rag-reference"),
  attributes: z.looseObject({
    contentChunkIndex: z.number(),
    referenceIds: z.union([z.array(z.string()), z.array(z.number())])
  })
})
const toolReferencesSchema = z.object({
  type: z.literal("tool-references"),
  attributes: z.looseObject({ references: z.array(toolReferenceSchema) })
})

export type ParsedCustomElement =
  | { readonly kind: "custom-element"; readonly element: ClientCustomElement }
  | {
      readonly kind: "rag-reference"
      readonly contentChunkIndex: number
      readonly referenceIds: readonly string[]
    }
  | { readonly kind: "tool-references"; readonly references: readonly ToolReference[] }

/** What a payload of an answer means; undefined when it is none that may be shown. */
export function parseDecodedCustomElement(value: unknown): ParsedCustomElement | undefined {
  // The value itself is handed on, not a parsed copy.
  if (isClientCustomElement(value)) return { kind: "custom-element", element: value }
  const citation = ragReferenceSchema.safeParse(value).data?.attributes
  if (citation) {
    const { contentChunkIndex, referenceIds } = citation
    // Numbers become strings here, so that [1, 2] and ["1", "2"] read the same later on.
    return { kind: "rag-reference", contentChunkIndex, referenceIds: referenceIds.map(String) }
  }
  const references = toolReferencesSchema.safeParse(value).data?.attributes.references
  // An empty list of references is still a result, because an empty array is truthy.
  return references && { kind: "tool-references", references }
}

export function isClientCustomElement(value: unknown): value is ClientCustomElement {
  try {
    return clientCustomElementSchema.safeParse(value).success
  } catch {
    // Written by a model: what breaks the check is no element.
    return false
  }
}

/**
 * Keeps its own stack instead of calling itself, so a very deep tree cannot exhaust the call
 * stack. The root has depth 1: a chain of 50 components passes, and the 51st makes it return true
 * at once.
 */
export function exceedsMaxRenderComponentDepth(component: unknown): boolean {
  const open = [{ value: component, depth: 1 }]
  // `pop` gives undefined once nothing is left, which ends the loop.
  for (let next = open.pop(); next; next = open.pop()) {
    const { value, depth } = next
    if (depth > MAX_RENDER_COMPONENT_DEPTH) return true
    // Only a list in `props.children` leads deeper; anything else ends the branch.
    const children = isRecord(value) && isRecord(value["props"]) && value["props"]["children"]
    if (!Array.isArray(children)) continue
    for (const child of children) open.push({ value: child, depth: depth + 1 })
  }
  return false
}
