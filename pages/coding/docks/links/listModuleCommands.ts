/*
 * Asks over IPC which module commands fit an address, and pairs the answers with the renderers of
 * this page. What comes back is plain data: a module id, a command id and an input as JSON. Each
 * answer is matched with its renderer, its input is decoded, and the result carries a run function
 * with all that it needs. Answers that this page has no means to run are left out.
 */
import { Schema } from "effect"
import {
  uriCommandQuery,
  type ModuleCommand,
  type OskaModuleScope
} from "#shared/desktop/modules/index.ts"
import { IconSquareArrowUpRight } from "../../../base/design-system/index.ts"
import { ipc } from "../../../base/rpc/index.ts"
import type {
  ModuleCommandHost,
  ModuleCommandOutcome,
  ModuleRenderer
} from "../../../panels/dock/index.ts"
import type { UriCommand } from "../../../parts/links/index.ts"

/** A command that this page can run. */
export interface RunnableCommand extends UriCommand {
  readonly run: () => Promise<ModuleCommandOutcome>
}

export interface ModuleCommandsOptions {
  readonly scope: OskaModuleScope
  readonly renderers: readonly ModuleRenderer[]
  readonly hostOf: (renderer: ModuleRenderer) => ModuleCommandHost
}

/**
 * Built once, as it does not depend on the query. It brings the URL object into the JSON form that
 * the query's schema lays down.
 */
const encodeInput = Schema.encodeSync(Schema.toCodecJson(uriCommandQuery.input))

/** What the modules of a session can do with an address. */
export async function listModuleCommands(
  url: URL,
  { scope, renderers, hostOf }: ModuleCommandsOptions
): Promise<readonly RunnableCommand[]> {
  const query = { scope, queryId: uriCommandQuery.id, input: encodeInput({ url }) }
  const result = await ipc.command("oskaModules.commandsFor", query)
  // A failed query looks to the caller like an address for which there are no commands.
  if (!result.ok) return []
  return result.value.flatMap((command) => {
    const renderer = renderers.find(({ module }) => module.id === command.moduleId)
    const runnable = renderer && toRunnable(command, renderer, hostOf(renderer))
    // An empty array makes flatMap drop the command, both when its module has no renderer here and
    // when toRunnable gives null.
    return runnable ?? []
  })
}

function toRunnable(
  { commandId, input: json, primary }: ModuleCommand,
  { module, commands }: ModuleRenderer,
  host: ModuleCommandHost
): RunnableCommand | null {
  const definition = module.commands[commandId]
  const renderer = commands?.[commandId]
  // A command needs two halves: the definition, with schema and title, and the renderer that
  // executes it.
  if (!definition || !renderer) return null
  // Decoded with the command's own schema, so that title, group and execute get typed values.
  // Input that does not fit throws, and the whole listing then rejects.
  const input = Schema.decodeUnknownSync(Schema.toCodecJson(definition.input))(json)
  const { t } = host
  return {
    title: renderer.title?.(input, t) ?? t(definition.title),
    icon: renderer.icon ?? IconSquareArrowUpRight,
    group: renderer.group?.(input, t),
    isPrimary: primary,
    // Input and host are bound when the command is listed, so whoever runs it later passes
    // nothing.
    run: () => renderer.execute(input, host)
  }
}
