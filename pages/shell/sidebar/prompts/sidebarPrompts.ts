import type { UserSession } from "#shared/service/session.ts"
import { createSidebarPromptsRegistry } from "./createSidebarPromptsRegistry.ts"

/** What the sidebar offers below the chats. The first that applies to the user is shown. */
export const sidebarPrompts = createSidebarPromptsRegistry<UserSession>("sidebar", [])
