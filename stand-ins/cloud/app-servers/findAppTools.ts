/*
 * Asks the server for its tools and keeps those `isToolFor` accepts for "app".
 */
import type { Client } from "@modelcontextprotocol/client"
import { isToolFor } from "./isToolFor.ts"

/** What an app may call. */
export async function findAppTools(server: Client) {
  const { tools } = await server.listTools()
  return tools.filter((tool) => isToolFor("app", tool))
}
