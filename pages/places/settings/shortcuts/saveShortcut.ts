import type { ShortcutRejectionReason, SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import type { ShortcutRecordingUnavailable, ShortcutRpcs } from "#shared/desktop/keybindings/rpc.ts"
import type { CommandResult, RpcRuntime } from "#shared/desktop/rpc/index.ts"

/** Why a shortcut did not change. */
export type ShortcutFault =
  | ShortcutRejectionReason
  | ShortcutRecordingUnavailable["reason"]
  | "unsupportedKey"
  | "unknownError"

/** A command, and the keys that it is to give up. */
export interface KeysHolder {
  readonly commandId: string
  readonly binding: SivoKeyCombo
}

/** Stores the keys of a command. Gives why not, or null. */
export function saveShortcut(
  runtime: RpcRuntime<typeof ShortcutRpcs>,
  commandId: string,
  bindings: readonly SivoKeyCombo[],
  from: KeysHolder | undefined
): Promise<ShortcutFault | null> {
  return faultOf(
    from
      ? runtime.command("shortcuts.reassign", { commandId, bindings, from })
      : runtime.command("shortcuts.setBindings", { commandId, bindings })
  )
}

export async function faultOf(
  edit: Promise<CommandResult<unknown, { readonly reason: ShortcutRejectionReason }>>
): Promise<ShortcutFault | null> {
  try {
    const result = await edit
    return result.ok ? null : result.error.reason
  } catch {
    return "unknownError"
  }
}
