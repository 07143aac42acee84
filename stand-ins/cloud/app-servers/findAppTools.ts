import type { Client } from "@modelcontextprotocol/client"

/** What an app may call. Some tools are there for the model alone. */
export async function findAppTools(server: Client) {
  const { tools } = await server.listTools()
  return tools.filter(({ _meta }) => {
    const { visibility } = (_meta?.["ui"] ?? {}) as { readonly visibility?: readonly string[] }
    return visibility?.includes("app") ?? true
  })
}
