/*
 * Supplies the settings that a client needs at start: addresses, switches and the sign-in
 * provider. Paths that other modules answer are imported from them, so address and answer change
 * together.
 */
import type { ClientHandlers } from "#shared/service/client.ts"
import { VOICE_ROOM_PATH } from "#shared/service/voiceRoom.ts"
import { sandboxUrl } from "../app-sandbox/answerSandbox.ts"
import { identityPath } from "../identity/IdentityService.ts"
import { thumbnailTemplate } from "../pictures/answerPicture.ts"

export const client: ClientHandlers = {
  // Also called inside the service: chatDebug reads ENABLE_DEBUG_FOR_ADMINS here, so changing that
  // value changes who may look behind a chat.
  env: () => ({
    WENDLE_URL: "https://oska-cloud.localhost/",
    SERVES_CHAT: true,
    WORK_PLUGINS_ENABLED: true,
    ENABLE_DEBUG_FOR_ADMINS: true,
    HELP_CENTER_URL: "https://help.oska-cloud.example/",
    TERMS_OF_SERVICE_URL: "https://oska-cloud.example/terms",
    PRIVACY_POLICY_URL: "https://oska-cloud.example/privacy",
    THUMBNAIL_URL_TEMPLATE: thumbnailTemplate,
    BLOCKED_IMAGE_SOURCES: ["pins.blocked.example"],
    WEB_SANDBOX_URL: sandboxUrl,
    RTT_WS_URL: "wss://oska-cloud.localhost",
    VOICE_ROOM_URL: `wss://oska-cloud.localhost${VOICE_ROOM_PATH}`,
    NEXT_PUBLIC_ORY_API_URL: identityPath,
    NEXT_PUBLIC_IDP_PROVIDER: "ory",
    NEXT_PUBLIC_READ_ONLY_PROFILE: false
  })
}
