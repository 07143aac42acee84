/*
 * Hands out the catalogue of web apps, copied into a new array per call.
 */
import type { AppsHandlers } from "#shared/service/apps.ts"
import { webApps } from "../web-apps/answerWebApp.ts"

export const apps: AppsHandlers = { catalog: () => [...webApps] }
