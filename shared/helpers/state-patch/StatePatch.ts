import { z } from "zod"

/** A change of a state: one operation of JSON Patch, or text to add to the end of a text. */
export type StatePatch<Root = unknown> =
  | RootPatch<Root>
  | { readonly op: "append"; readonly path: string; readonly value: string }
  | { readonly op: "replace" | "add"; readonly path: string; readonly value: unknown }
  | { readonly op: "remove"; readonly path: string; readonly value?: unknown }
  | { readonly op: "test"; readonly path: string; readonly value: unknown }
  | { readonly op: "copy" | "move"; readonly path: string; readonly from: string }

/** A complete state: what followers begin with. */
export interface RootPatch<Root> {
  readonly op: "replace"
  readonly path: "/"
  readonly value: Root
}

export function isRootPatch<Root>(patch: StatePatch<Root>): patch is RootPatch<Root> {
  return patch.op === "replace" && patch.path === "/"
}

const innerPath = z
  .string()
  .refine(
    (path) => path !== "" && path !== "/",
    "Root patches must replace the complete root value"
  )

/** What one patch has to be for a state of this schema. */
export function createPatchSchema<Root>(rootSchema: z.ZodType<Root>): z.ZodType<StatePatch<Root>> {
  return z.union([
    z.object({ op: z.literal("replace"), path: z.literal("/"), value: rootSchema }),
    z.object({ op: z.literal("append"), path: innerPath, value: z.string() }),
    z.object({ op: z.literal(["replace", "add"]), path: innerPath, value: z.unknown() }),
    z.object({ op: z.literal("remove"), path: innerPath, value: z.unknown().optional() }),
    z.object({ op: z.literal("test"), path: z.string(), value: z.unknown() }),
    z.object({ op: z.literal(["copy", "move"]), path: z.string(), from: z.string() })
  ])
}
