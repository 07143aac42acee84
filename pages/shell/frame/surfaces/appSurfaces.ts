/*
 * Gathers the surfaces by name; the Record type makes a missing one a compile error.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type { AppSurface } from "./AppSurface.ts"
import { bots } from "./bots.tsx"
import { chat } from "./chat.tsx"
import { code } from "./code.tsx"
import { work } from "./work.tsx"

export const appSurfaces: Readonly<Record<ProductSurface, AppSurface>> = { chat, code, work, bots }
