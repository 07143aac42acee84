import { Context } from "effect"
import type { App } from "#desktop-shell"

/** The app on its desktop: windows, pages and what the system offers. */
export class DesktopApp extends Context.Service<DesktopApp, App>()("shell/DesktopApp") {}
