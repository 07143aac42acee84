/*
 * Fixes the bot id, so without a look the chief's own constant one is worn.
 */
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { KivetAvatar, type KivetAvatarProps } from "./KivetAvatar.tsx"

export type OskaAvatarProps = Pick<KivetAvatarProps, "name" | "size" | "state" | "look">

/** The chief. */
export const OskaAvatar = (props: OskaAvatarProps) => <KivetAvatar {...props} botId={OSKA_BOT_ID} />
