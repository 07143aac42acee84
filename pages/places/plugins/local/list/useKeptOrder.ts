/*
 * Sorts the plugins once and then holds their rows to the remembered keys, so that switching one
 * off does not move it.
 */
import { useState } from "react"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { localPluginKey } from "../../../../parts/plugins/index.ts"
import { keepLocalPluginOrder } from "../model/localPluginOrder.ts"

/** The rows stay where they are while somebody works on them. */
export function useKeptOrder(plugins: readonly LocalPlugin[]): readonly LocalPlugin[] {
  const [rowOrder, setRowOrder] = useState<readonly string[] | null>(null)
  const rows = keepLocalPluginOrder(plugins, rowOrder)
  const keys = rows.map(localPluginKey)
  const known = new Set(rowOrder)
  // Setting state while rendering makes React render again at once, and it ends there because the
  // second pass knows all the keys. Keys of plugins that went away stay until a new one comes, so
  // a plugin that returns before that gets its old place back.
  if (!rowOrder || keys.some((key) => !known.has(key))) setRowOrder(keys)
  return rows
}
