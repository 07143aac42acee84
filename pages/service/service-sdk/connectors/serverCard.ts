/*
 * Decodes the card of an MCP server with its tools, resources and prompts. Loose objects let
 * unknown keys through, and plain text stands where a fixed set of words could, so new words and
 * fields don't make a card fail. Transforms then rename `_meta` to `meta` and `$schema` to
 * `dollarSchema`. A known field of the wrong type refuses the whole card, even when it sits deep
 * in one tool of a list.
 */
import { z } from "zod"
import { smartUnion } from "../decoding/smartUnion.ts"

const text = z.string()
/**
 * Takes an object with whatever values, but no list and no null. Fields that may be null say so
 * with `nullish`.
 */
const anything = z.record(z.string(), z.unknown())

/** Decoded records have names without signs. */
const withPlainNames = <Record extends { readonly _meta?: unknown }>({
  _meta: meta,
  ...record
}: Record) => (meta === undefined ? record : { ...record, meta: meta as Record["_meta"] })

const serverIcon = z.looseObject({
  src: text,
  mimeType: text.nullish(),
  sizes: z.array(text).nullish(),
  theme: text.nullish()
})
const icons = z.array(serverIcon).nullish()

const annotations = z.looseObject({
  audience: z.array(text).nullish(),
  priority: z.number().nullish(),
  lastModified: text.nullish()
})

/**
 * An absent hint stays absent and does not become false, so readers have to tell the two apart.
 * The text "true" is refused here, unlike in the lax `boolean`.
 */
const toolAnnotations = z.looseObject({
  title: text.nullish(),
  readOnlyHint: z.boolean().nullish(),
  destructiveHint: z.boolean().nullish(),
  idempotentHint: z.boolean().nullish(),
  openWorldHint: z.boolean().nullish()
})

/**
 * New fields belong before `transform`: its result is a pipe and can no longer be extended. Both
 * schemas of a tool are taken as plain records, without a check that they are valid JSON Schema.
 */
export const MCPServerCardTool = z
  .looseObject({
    name: text,
    title: text.nullish(),
    description: text.nullish(),
    inputSchema: anything,
    outputSchema: anything.nullish(),
    icons,
    annotations: toolAnnotations.nullish(),
    execution: z.looseObject({ taskSupport: text.nullish() }).nullish(),
    _meta: anything.nullish()
  })
  .transform(withPlainNames)

/**
 * `size` takes whole numbers alone, so a size of 1.5 refuses the resource and with it the list.
 */
export const MCPResource = z
  .looseObject({
    name: text,
    uri: text,
    title: text.nullish(),
    description: text.nullish(),
    mimeType: text.nullish(),
    /** In bytes. */
    size: z.int().nullish(),
    icons,
    annotations: annotations.nullish(),
    _meta: anything.nullish()
  })
  .transform(withPlainNames)

const prompt = z
  .looseObject({
    name: text,
    title: text.nullish(),
    description: text.nullish(),
    arguments: z
      .array(
        z.looseObject({
          name: text,
          description: text.nullish(),
          required: z.boolean().nullish()
        })
      )
      .nullish(),
    icons,
    _meta: anything.nullish()
  })
  .transform(withPlainNames)

const listCapability = z.looseObject({ listChanged: z.boolean().nullish() })

/**
 * Null and absent are both kept as they came. A card may leave its capabilities out, but may not
 * give null for them.
 */
export const ServerCapabilities = z.looseObject({
  experimental: z.record(z.string(), anything).nullish(),
  logging: anything.nullish(),
  prompts: listCapability.nullish(),
  resources: listCapability.extend({ subscribe: z.boolean().nullish() }).nullish(),
  tools: listCapability.nullish(),
  completions: anything.nullish(),
  tasks: z
    .looseObject({
      list: anything.nullish(),
      cancel: anything.nullish(),
      requests: anything.nullish()
    })
    .nullish()
})

const repository = z.looseObject({
  url: text,
  source: text.nullish(),
  id: text.nullish(),
  subfolder: text.nullish()
})

const remote = z.looseObject({
  type: text,
  url: text,
  headers: z.array(anything).nullish()
})

/** A list, or a text that says why there is none, such as "dynamic". */
const listOrText = <Item extends z.ZodType>(item: Item) => smartUnion([text, z.array(item)])

/** What an MCP server says of itself before anybody connects. */
export const MCPServerCard = z
  .looseObject({
    $schema: text.nullish(),
    name: text,
    version: text,
    capabilities: ServerCapabilities.optional(),
    title: text.nullish(),
    description: text.nullish(),
    websiteUrl: text.nullish(),
    repository: repository.nullish(),
    icons,
    remotes: z.array(remote).nullish(),
    requires: anything.nullish(),
    resources: listOrText(MCPResource).nullish(),
    tools: listOrText(MCPServerCardTool).nullish(),
    prompts: listOrText(prompt).nullish(),
    _meta: anything.nullish()
  })
  .transform(({ $schema: dollarSchema, ...card }) =>
    withPlainNames(dollarSchema === undefined ? card : { ...card, dollarSchema })
  )

/**
 * The type after decoding, so it has `meta` and `dollarSchema` in place of the names sent.
 */
export type MCPServerCard = z.infer<typeof MCPServerCard>
