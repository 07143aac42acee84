// Written by `npm run generate`.
import { joinMessages, type Messages } from "#shared/i18n/messages.ts"

export default joinMessages(
  import.meta.glob<Messages>(["../**/fr.json", "../../shared/**/fr.json"], {
    eager: true,
    import: "default"
  })
)
