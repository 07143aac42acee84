export { enabledChatFeaturesRead, startChatFeaturesRead } from "./routes/chatReads.ts"
export { createdChatHistoryState } from "./routes/createdChat.ts"
export { loadChatWorkRoute } from "./routes/loadChatWorkRoute.ts"
export { loadProjectPage } from "./routes/loadProjectPage.ts"
