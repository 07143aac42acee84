/*
 * Ties the page for taking on a bot to the app's navigation: cancelling and describing both lead
 * to the bot route without an id, and a new bot leads to that bot.
 */
import { openBot } from "../../../bots/procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { NewChonkPage } from "../new-bot/NewChonkPage.tsx"

/** Where a bot is taken on. */
export function NewChonkRoute() {
  const navigation = useAppNavigationActions()
  const toChief = () => navigation.push(codeRoutes.bot())
  return (
    <NewChonkPage
      onCancel={toChief}
      onCreated={(botId) => openBot(navigation, botId)}
      onDescribeToOska={toChief}
    />
  )
}
