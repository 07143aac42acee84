/** The kinds of tabs beside a bot's own thread. */
export const BOT_PANEL_KIND = { thread: "bot-thread", app: "bot-app" } as const
