/** Access tokens that their issuers made recognisable, each by its start and length. */
const TOKENS = [
  // Signed and encrypted web tokens.
  String.raw`eyJ[\w-]{8,}(?:\.[\w-]*){2,4}`,
  // Code hosts and their builds.
  String.raw`gh[oprsu]_\w{20,}|github_pat_\w{20,}|gl(?:agent|cbt|dt|ffct|ft|imt|oas|pat|ptt|rt|soat)-[\w-]{20,}`,
  String.raw`AT(?:ATT|BB|CTT)3?[\w=-]{20,}|bkua_\w{40}|CCIPAT_\w{20,}|npm_\w{36}|pypi-[\w-]{50,}|rubygems_\w{48}`,
  String.raw`cio[A-Za-z\d]{32}|oy2[a-z\d]{43}|dckr_[op]at_[\w-]{20,}`,
  // Clouds.
  String.raw`A(?:BIA|CCA|KIA|SIA)[A-Z\d]{16}`,
  String.raw`AIza[\w-]{35}|ya29\.[\w-]{20,}|GOCSPX-[\w-]{20,}|1\/\/0[\w-]{30,}`,
  String.raw`[\w~.-]{3}8Q~[\w~.-]{31,34}|do[opr]_v1_[a-f\d]{64}|dapi[a-f\d]{32}|hv[brs]\.[\w-]{20,}`,
  String.raw`\w{14}\.atlasv1\.[\w-]{60,}|dp\.(?:audit|ct|pt|sa|scim|st)\.\w{40,}|pscale_(?:oauth|pw|tkn)_[\w-]{32,}|tskey-\w+-[\w-]{10,}|sbp_\w{40}|pul-[a-f\d]{40}`,
  // Model services.
  String.raw`sk-(?=[A-Za-z_-]{0,40}\d)[\w-]{20,}|hf_[A-Za-z\d]{30,}|r8_\w{37}|gsk_\w{40,}|xai-\w{40,}|pplx-\w{40,}`,
  // Messages, mail and payments.
  String.raw`xox[a-z]-[\w-]{10,}|xapp-\d-[\w-]{20,}|\d{8,10}:AA[\w-]{33}|[MNO][\w-]{23,25}\.[\w-]{6}\.[\w-]{27,}`,
  String.raw`SG\.[\w-]{16,32}\.[\w-]{16,64}|SK[a-f\d]{32}|key-[a-f\d]{32}|[a-f\d]{32}-us\d{1,2}`,
  String.raw`[prs]k_(?:live|test)_\w{10,}|whsec_[\w+/=]{20,}|sq0[a-z]{3}-[\w-]{22,}|shp(?:at|ca|pa|ss)_[a-f\d]{32}`,
  // Tools for work and for watching servers.
  String.raw`lin_(?:api|oauth)_\w{32,}|ntn_\w{40,}|fig[dou]_[\w-]{40,}|pat[A-Za-z\d]{14}\.[a-f\d]{64}|PMAK-[\w-]{50,}`,
  String.raw`sntry[su]_[\w+/=]{40,}|gl(?:c|sa)_[\w+/=]{30,}|NRAK-[A-Z\d]{27}|ops_eyJ[\w+/=-]{100,}|AGE-SECRET-KEY-1[A-Z\d]{58}`
]

/** Hashes of passwords as Unix and web frameworks store them. */
const PASSWORD_HASHES = String.raw`\$(?:2[abxy]|5|6|argon2\w+|y)\$[\w./$,=+]{30,}[\w./+]`

/** Addresses and query parts that are secrets themselves, behind what may stay. */
const SECRET_ADDRESSES = [
  String.raw`(?<=\bhooks\.slack\.com\/(?:services|workflows)\/)[\w/]{20,}`,
  String.raw`(?<=\bdiscord(?:app)?\.com\/api\/webhooks\/\d{1,25}\/)[\w-]{20,}`,
  String.raw`(?<=[?&](?:code|key)=)[\w.~%/+-]{16,}`
]

export const TOKEN_SHAPES = new RegExp(
  `(?<![A-Za-z\\d])(?:${TOKENS.join("|")})|${PASSWORD_HASHES}|${SECRET_ADDRESSES.join("|")}`,
  "g"
)
