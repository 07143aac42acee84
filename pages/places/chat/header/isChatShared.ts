import { PERMISSIONS, VISIBILITIES, type ChatRecord } from "#shared/records/chat/index.ts"

/** Whether the user has given others a copy to read. One that was taken back shares nothing. */
export const isChatShared = ({
  copies,
  permission
}: Pick<ChatRecord, "copies" | "permission">): boolean =>
  permission !== PERMISSIONS.READ_ONLY &&
  copies.some(({ visibility }) => visibility !== VISIBILITIES.PRIVATE)
