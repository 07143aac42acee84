/** The bot that every user has. */
export const OSKA_BOT_ID = "oska"
