import { randomBytes } from "node:crypto"
import type { IncomingMessage, ServerResponse } from "node:http"
import type { Duplex } from "node:stream"
import { WebSocketServer } from "ws"
import { VOICE_ROOM_PATH } from "#shared/service/voiceRoom.ts"
import { refuseUpgrade } from "../base/refuseUpgrade.ts"
import type { OpenAgent } from "./RoomAgent.ts"

/** Whoever loses the room comes back with the same token. */
const tokenMs = 60 * 60_000

interface Invitation {
  readonly openAgent: OpenAgent
  readonly expiresAt: number
}

/** Where pages come to talk. They can't prove whose they are, so their token does. */
export class VoiceRoomDoor {
  readonly #server = new WebSocketServer({ noServer: true, maxPayload: 1_000_000 })
  readonly #invitations = new Map<string, Invitation>()

  isFor({ url = "" }: IncomingMessage): boolean {
    return url.startsWith(`${VOICE_ROOM_PATH}/`)
  }

  /** Gives the token for a room with this agent. */
  invite(openAgent: OpenAgent): string {
    const now = Date.now()
    for (const [token, { expiresAt }] of this.#invitations) {
      if (expiresAt <= now) this.#invitations.delete(token)
    }
    const token = randomBytes(24).toString("base64url")
    this.#invitations.set(token, { openAgent, expiresAt: now + tokenMs })
    return token
  }

  /** Pages knock before they come in. */
  answer(response: ServerResponse): void {
    response.writeHead(204, { "access-control-allow-origin": "*" }).end()
  }

  accept(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    const { pathname, searchParams } = new URL(request.url ?? "", "https://service")
    const invitation = this.#invitations.get(searchParams.get("access_token") ?? "")
    if (pathname !== `${VOICE_ROOM_PATH}/rtc`) refuseUpgrade(socket, 404)
    else if (!invitation || invitation.expiresAt <= Date.now()) refuseUpgrade(socket, 401)
    else {
      this.#server.handleUpgrade(request, socket, head, async (page) => {
        // Most days nobody talks, and the service starts with every start of the window.
        const { leadToNewRoom, Room } = await import("./Room.ts")
        if (searchParams.get("reconnect") === "1") leadToNewRoom(page)
        else await new Room(page, invitation.openAgent).open()
      })
    }
  }
}
