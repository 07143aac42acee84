/*
 * Keeps a record of data per feature in the account's own storage.
 */
import type { FeatureMetadata, FeatureMetadataHandlers } from "#shared/service/featureMetadata.ts"
import type { Account } from "../people/Account.ts"

export function featureMetadata({ own }: Account): FeatureMetadataHandlers {
  const all = (): FeatureMetadata => own.read("featureMetadata", {})
  return {
    all,
    update({ feature, data }) {
      const known = all()
      // Merges on two levels: other features stay, and so do fields of this feature that data does
      // not name. A nested value is replaced whole.
      own.write("featureMetadata", { ...known, [feature]: { ...known[feature], ...data } })
    }
  }
}
