/*
 * Lets someone into a voice room, with a ChatAgent made for that request behind the token.
 */
import type { VoiceHandlers } from "#shared/service/voice.ts"
import type { Chats } from "../chats/Chats.ts"
import type { Replies } from "../replies/Replies.ts"
import { ChatAgent } from "../voice/ChatAgent.ts"
import type { VoiceRoomDoor } from "../voice/VoiceRoomDoor.ts"

export const voice = (door: VoiceRoomDoor, chats: Chats, replies: Replies): VoiceHandlers => ({
  join(request) {
    // A null chatId skips the lookup; otherwise it precedes the token.
    if (request.chatId !== null) chats.find(request.chatId)
    return { token: door.invite(new ChatAgent({ chats, replies }, request).enter) }
  }
})
