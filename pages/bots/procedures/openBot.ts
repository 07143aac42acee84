import { botNotificationRoute } from "#shared/records/bots/botNotificationRoute.ts"
import type { AppNavigationActions } from "../../service/navigation/index.ts"

/** Leads to where a bot is met, and to one of its asks. */
export const openBot = (
  { push }: Pick<AppNavigationActions, "push">,
  botId: string,
  inboxItemId: string | null = null
): void => push(botNotificationRoute({ inboxItemId }, botId))
