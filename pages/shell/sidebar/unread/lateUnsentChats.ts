export { followUnsentChats } from "../../../talk/conversation/index.ts"
