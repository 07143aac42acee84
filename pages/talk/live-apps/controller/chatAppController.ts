import { keepForAccount } from "../../../service/account-change/index.ts"
import { createMcpAppController } from "./McpAppControllerProvider.tsx"

/** Of this page: apps stand in messages, and open beside them. */
export const chatAppController = createMcpAppController()

keepForAccount({ reset: chatAppController.reset })
