import type { Tool } from "@modelcontextprotocol/client"

/** Some tools are there for the model alone, and some for apps. */
export function isToolFor(reader: "app" | "model", { _meta }: Tool): boolean {
  const { visibility } = (_meta?.["ui"] ?? {}) as { readonly visibility?: readonly string[] }
  return visibility?.includes(reader) ?? true
}
