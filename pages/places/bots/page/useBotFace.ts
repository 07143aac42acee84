import {
  useBotWithExpectedTurn,
  useChonkFace,
  useChonkStateOfBot
} from "../../../bots/faces/index.ts"
import { useTabBot } from "./BotPageHost.ts"

/** How the page's bot looks at this moment. What was just asked of it counts at once. */
export const useBotFace = () =>
  useChonkFace(useChonkStateOfBot(useBotWithExpectedTurn(useTabBot())) ?? "idle")
