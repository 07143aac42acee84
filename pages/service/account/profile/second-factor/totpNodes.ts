import type { SettingsFlow, UiNode } from "@ory/client-fetch"

export interface TotpOffer {
  readonly isEnabled: boolean
  /** Address of the picture that an authenticator app scans. */
  readonly qr: string | null
  /** The same, to be typed. */
  readonly secret: string | null
  /** What the service says beside it. */
  readonly notes: readonly string[]
}

/** What a settings flow tells of the second factor. */
export function readTotpOffer({ ui }: SettingsFlow): TotpOffer {
  const find = (id: string) => ui.nodes.find((node) => nameOf(node) === id)?.attributes
  const picture = find("totp_qr")
  const secret = find("totp_secret_key")
  return {
    isEnabled: find("totp_unlink") !== undefined,
    qr: picture && "src" in picture ? picture.src : null,
    secret: secret && "text" in secret ? secret.text.text : null,
    notes: (ui.messages ?? []).filter(({ type }) => type === "info").map(({ text }) => text)
  }
}

const nameOf = ({ attributes }: UiNode): string | undefined =>
  "name" in attributes ? attributes.name : "id" in attributes ? attributes.id : undefined
