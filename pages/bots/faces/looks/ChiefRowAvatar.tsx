import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { OskaAvatar, type OskaAvatarProps } from "./OskaAvatar.tsx"
import { useKivetAvatarLook } from "./useKivetLooks.ts"

/** The chief in a row or on a tab. */
export function ChiefRowAvatar({ name, state }: Pick<OskaAvatarProps, "name" | "state">) {
  return <OskaAvatar name={name} state={state} size="tab" look={useKivetAvatarLook(OSKA_BOT_ID)} />
}
