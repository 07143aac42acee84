// Written by `npm run generate`.
import { joinMessages, type Messages } from "#shared/i18n/messages.ts"

export default joinMessages(
  import.meta.glob<Messages>(["../**/ar.json", "../../shared/**/ar.json"], {
    eager: true,
    import: "default"
  })
)
