import { openBot } from "../../../../bots/procedures/index.ts"
import {
  BOT_HIRE_PARAM,
  codeRoutes,
  useAppNavigationActions
} from "../../../../service/navigation/index.ts"
import { NewChonkDialogHost } from "./NewChonkDialogHost.tsx"

/** Stands once beside the pages of bots. */
export function NewChonkDialogMount() {
  const navigation = useAppNavigationActions()
  return (
    <NewChonkDialogHost
      onCreated={(botId) => openBot(navigation, botId)}
      onDescribeToOska={() =>
        // A new value each time, or the page that is open would not notice.
        navigation.push(`${codeRoutes.bot()}?${BOT_HIRE_PARAM}=${Date.now()}`)
      }
    />
  )
}
