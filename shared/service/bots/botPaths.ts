/** Begins the addresses of the bots' procedures, with the service and on the app's own origin. */
export const BOT_TRPC_PATH = "/api/oska-bot-trpc"
