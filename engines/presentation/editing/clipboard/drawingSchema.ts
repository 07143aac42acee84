/**
 * What may stand in a drawing that somebody pastes, after the standard's schemas: an element with its attributes,
 * and behind "=" its children in their order. "?" marks what may be missing, ">" an element that has the rules of
 * another name, and "$" a list from below. What starts programs, plays sounds or needs other parts is left out.
 */
export const DRAWING_RULES = `
p:sp useBgFill?:bool = p:nvSpPr p:spPr p:style? p:txBody?
p:pic = p:nvPicPr p:blipFill p:spPr p:style?
p:cxnSp = p:nvCxnSpPr p:spPr p:style?
p:grpSp = p:nvGrpSpPr p:grpSpPr $drawing*
p:graphicFrame = p:nvGraphicFramePr p:xfrm a:graphic
p:nvSpPr = p:cNvPr p:cNvSpPr p:nvPr
p:nvPicPr = p:cNvPr p:cNvPicPr p:nvPr
p:nvCxnSpPr = p:cNvPr p:cNvCxnSpPr p:nvPr
p:nvGrpSpPr = p:cNvPr p:cNvGrpSpPr p:nvPr
p:nvGraphicFramePr = p:cNvPr p:cNvGraphicFramePr p:nvPr
p:cNvPr id:id name:text descr?:text hidden?:bool title?:text = a:hlinkClick? a:hlinkHover?
p:cNvSpPr txBox?:bool = a:spLocks?
p:cNvPicPr preferRelativeResize?:bool = a:picLocks?
p:cNvCxnSpPr = a:cxnSpLocks? a:stCxn? a:endCxn?
p:cNvGrpSpPr = a:grpSpLocks?
p:cNvGraphicFramePr = a:graphicFrameLocks?
a:spLocks $locks noRot?:bool noEditPoints?:bool noAdjustHandles?:bool noChangeArrowheads?:bool noChangeShapeType?:bool noTextEdit?:bool
a:picLocks $locks noRot?:bool noEditPoints?:bool noAdjustHandles?:bool noChangeArrowheads?:bool noChangeShapeType?:bool noCrop?:bool
a:cxnSpLocks $locks noRot?:bool noEditPoints?:bool noAdjustHandles?:bool noChangeArrowheads?:bool noChangeShapeType?:bool
a:grpSpLocks $locks noUngrp?:bool noRot?:bool
a:graphicFrameLocks $locks noDrilldown?:bool
a:stCxn id:id idx:id
a:endCxn id:id idx:id
p:nvPr isPhoto?:bool userDrawn?:bool = p:ph?
p:ph type?:title|body|ctrTitle|subTitle|dt|sldNum|ftr|hdr|obj|chart|tbl|clipArt|dgm|media|sldImg|pic orient?:horz|vert sz?:full|half|quarter idx?:id hasCustomPrompt?:bool
p:spPr bwMode?:$ink = a:xfrm? (a:custGeom|a:prstGeom)? $fill? a:ln? a:effectLst? a:scene3d? a:sp3d?
p:grpSpPr bwMode?:$ink = a:xfrm>groupPlace? $fill? a:effectLst? a:scene3d?
a:xfrm rot?:int flipH?:bool flipV?:bool = a:off? a:ext?
p:xfrm rot?:int flipH?:bool flipV?:bool = a:off? a:ext?
groupPlace rot?:int flipH?:bool flipV?:bool = a:off? a:ext? a:chOff? a:chExt?
a:off x:place y:place
a:ext cx:size cy:size
a:chOff x:place y:place
a:chExt cx:size cy:size
p:style = a:lnRef a:fillRef a:effectRef a:fontRef
a:lnRef idx:styleIndex = $color?
a:fillRef idx:styleIndex = $color?
a:effectRef idx:styleIndex = $color?
a:fontRef idx:major|minor|none = $color?

a:prstGeom prst:shape = a:avLst?
a:avLst = a:gd*
a:gdLst = a:gd*
a:gd name:guide fmla:formula
a:custGeom = a:avLst? a:gdLst? a:ahLst? a:cxnLst? a:rect? a:pathLst
a:ahLst = (a:ahXY|a:ahPolar)*
a:ahXY gdRefX?:guide minX?:guide maxX?:guide gdRefY?:guide minY?:guide maxY?:guide = a:pos
a:ahPolar gdRefR?:guide minR?:guide maxR?:guide gdRefAng?:guide minAng?:guide maxAng?:guide = a:pos
a:pos x:guide y:guide
a:cxnLst = a:cxn*
a:cxn ang:guide = a:pos
a:rect l:guide t:guide r:guide b:guide
a:pathLst = a:path>outline*
outline w?:size h?:size fill?:none|norm|lighten|lightenLess|darken|darkenLess stroke?:bool extrusionOk?:bool = (a:close|a:moveTo|a:lnTo|a:arcTo|a:quadBezTo|a:cubicBezTo)*
a:close
a:moveTo = a:pt
a:lnTo = a:pt
a:arcTo wR:guide hR:guide stAng:guide swAng:guide
a:quadBezTo = a:pt a:pt
a:cubicBezTo = a:pt a:pt a:pt
a:pt x:guide y:guide

a:srgbClr val:hex = $shade*
a:scrgbClr r:percent g:percent b:percent = $shade*
a:hslClr hue:turn sat:percent lum:percent = $shade*
a:sysClr val:$system lastClr?:hex = $shade*
a:schemeClr val:bg1|tx1|bg2|tx2|accent1|accent2|accent3|accent4|accent5|accent6|hlink|folHlink|phClr|dk1|lt1|dk2|lt2 = $shade*
a:tint val:share
a:shade val:share
a:comp
a:inv
a:gray
a:alpha val:share
a:alphaOff val:signedShare
a:alphaMod val:positivePercent
a:hue val:turn
a:hueOff val:int
a:hueMod val:positivePercent
a:sat val:percent
a:satOff val:percent
a:satMod val:percent
a:lum val:percent
a:lumOff val:percent
a:lumMod val:percent
a:red val:percent
a:redOff val:percent
a:redMod val:percent
a:green val:percent
a:greenOff val:percent
a:greenMod val:percent
a:blue val:percent
a:blueOff val:percent
a:blueMod val:percent
a:gamma
a:invGamma

a:noFill
a:grpFill
a:solidFill = $color?
a:gradFill flip?:none|x|y|xy rotWithShape?:bool = a:gsLst? (a:lin|a:path)? a:tileRect?
a:gsLst = a:gs a:gs a:gs*
a:gs pos:share = $color
a:lin ang?:turn scaled?:bool
a:path path?:shape|circle|rect = a:fillToRect?
a:pattFill prst?:$pattern = a:fgClr? a:bgClr?
a:fgClr = $color
a:bgClr = $color
a:blipFill dpi?:id rotWithShape?:bool = a:blip? a:srcRect? (a:tile|a:stretch)?
p:blipFill dpi?:id rotWithShape?:bool = a:blip? a:srcRect? (a:tile|a:stretch)?
a:blip r:embed:link cstate?:email|screen|print|hqprint|none = (a:alphaBiLevel|a:alphaCeiling|a:alphaFloor|a:alphaInv|a:alphaModFix|a:alphaRepl|a:biLevel|a:blur|a:clrChange|a:clrRepl|a:duotone|a:grayscl|a:hsl|a:lum>brightness|a:tint>tinted)*
a:alphaBiLevel thresh:share
a:alphaCeiling
a:alphaFloor
a:alphaInv = $color?
a:alphaModFix amt?:positivePercent
a:alphaRepl a:share
a:biLevel thresh:share
a:blur rad?:size grow?:bool
a:clrChange useA?:bool = a:clrFrom a:clrTo
a:clrFrom = $color
a:clrTo = $color
a:clrRepl = $color
a:duotone = $color $color
a:grayscl
a:hsl hue?:turn sat?:percent lum?:percent
brightness bright?:percent contrast?:percent
tinted hue?:turn amt?:percent
a:tile tx?:place ty?:place sx?:percent sy?:percent flip?:none|x|y|xy algn?:$corner
a:stretch = a:fillRect?
a:srcRect $insets
a:fillRect $insets
a:tileRect $insets
a:fillToRect $insets

a:ln $line = (a:noFill|a:solidFill|a:gradFill|a:pattFill)? (a:prstDash|a:custDash)? (a:round|a:bevel|a:miter)? a:headEnd? a:tailEnd?
a:prstDash val?:solid|dot|dash|lgDash|dashDot|lgDashDot|lgDashDotDot|sysDash|sysDot|sysDashDot|sysDashDotDot
a:custDash = a:ds*
a:ds d:positivePercent sp:positivePercent
a:round
a:bevel
a:miter lim?:positivePercent
a:headEnd $end
a:tailEnd $end

a:effectLst = a:blur? a:fillOverlay? a:glow? a:innerShdw? a:outerShdw? a:prstShdw? a:reflection? a:softEdge?
a:fillOverlay blend:over|mult|screen|darken|lighten = $fill
a:glow rad?:size = $color
a:innerShdw blurRad?:size dist?:size dir?:turn = $color
a:outerShdw blurRad?:size dist?:size dir?:turn sx?:percent sy?:percent kx?:int ky?:int algn?:$corner rotWithShape?:bool = $color
a:prstShdw prst:shdw1|shdw2|shdw3|shdw4|shdw5|shdw6|shdw7|shdw8|shdw9|shdw10|shdw11|shdw12|shdw13|shdw14|shdw15|shdw16|shdw17|shdw18|shdw19|shdw20 dist?:size dir?:turn = $color
a:reflection blurRad?:size stA?:share stPos?:share endA?:share endPos?:share dist?:size dir?:turn fadeDir?:turn sx?:percent sy?:percent kx?:int ky?:int algn?:$corner rotWithShape?:bool
a:softEdge rad:size
a:scene3d = a:camera a:lightRig
a:camera prst:$camera fov?:halfTurn zoom?:positivePercent = a:rot?
a:rot lat:turn lon:turn rev:turn
a:lightRig rig:$light dir:tl|t|tr|l|r|bl|b|br = a:rot?
a:sp3d z?:place extrusionH?:size contourW?:size prstMaterial?:$material = a:bevelT? a:bevelB? a:extrusionClr? a:contourClr?
a:bevelT $bevel
a:bevelB $bevel
a:extrusionClr = $color
a:contourClr = $color

p:txBody = a:bodyPr a:lstStyle? a:p a:p*
a:txBody = a:bodyPr a:lstStyle? a:p a:p*
a:bodyPr rot?:int spcFirstLastPara?:bool vertOverflow?:overflow|ellipsis|clip horzOverflow?:overflow|clip vert?:$direction wrap?:none|square lIns?:int rIns?:int tIns?:int bIns?:int numCol?:columns spcCol?:positiveInt rtlCol?:bool fromWordArt?:bool anchor?:$anchor anchorCtr?:bool forceAA?:bool upright?:bool compatLnSpc?:bool = a:prstTxWarp? (a:noAutofit|a:normAutofit|a:spAutoFit)? a:scene3d? (a:sp3d|a:flatTx)?
a:prstTxWarp prst:$warp = a:avLst?
a:noAutofit
a:normAutofit fontScale?:fontScale lnSpcReduction?:spacing
a:spAutoFit
a:flatTx z?:place
a:lstStyle = a:defPPr? a:lvl1pPr? a:lvl2pPr? a:lvl3pPr? a:lvl4pPr? a:lvl5pPr? a:lvl6pPr? a:lvl7pPr? a:lvl8pPr? a:lvl9pPr?
a:pPr marL?:margin marR?:margin lvl?:level indent?:indent algn?:l|ctr|r|just|justLow|dist|thaiDist defTabSz?:int rtl?:bool eaLnBrk?:bool fontAlgn?:auto|t|ctr|base|b latinLnBrk?:bool hangingPunct?:bool = a:lnSpc? a:spcBef? a:spcAft? (a:buClrTx|a:buClr)? (a:buSzTx|a:buSzPct|a:buSzPts)? (a:buFontTx|a:buFont)? (a:buNone|a:buAutoNum|a:buChar|a:buBlip)? a:tabLst? a:defRPr?
a:lnSpc = (a:spcPct|a:spcPts)
a:spcBef = (a:spcPct|a:spcPts)
a:spcAft = (a:spcPct|a:spcPts)
a:spcPct val:spacing
a:spcPts val:spacingPoints
a:buClrTx
a:buClr = $color
a:buSzTx
a:buSzPct val:bulletSize
a:buSzPts val:fontSize
a:buFontTx
a:buFont $font
a:buNone
a:buAutoNum type:$numbers startAt?:startAt
a:buChar char:text
a:buBlip = a:blip
a:tabLst = a:tab*
a:tab pos?:place algn?:l|ctr|r|dec
a:p = a:pPr? (a:r|a:br|a:fld)* a:endParaRPr?
a:r = a:rPr? a:t
a:t
a:br = a:rPr?
a:fld id:guid type?:text = a:rPr? a:pPr? a:t?
a:rPr kumimoji?:bool lang?:language altLang?:language sz?:fontSize b?:bool i?:bool u?:$underline strike?:noStrike|sngStrike|dblStrike kern?:kerning cap?:none|small|all spc?:letterSpacing normalizeH?:bool baseline?:percent noProof?:bool dirty?:bool err?:bool smtClean?:bool smtId?:id bmk?:text = a:ln? $fill? a:effectLst? a:highlight? (a:uLnTx|a:uLn)? (a:uFillTx|a:uFill)? a:latin? a:ea? a:cs? a:sym? a:hlinkClick? a:hlinkMouseOver? a:rtl?
a:highlight = $color
a:uLnTx
a:uFillTx
a:uFill = $fill
a:latin $font
a:ea $font
a:cs $font
a:sym $font
a:rtl val?:bool
a:hlinkClick r:id:page action?:action tooltip?:text tgtFrame?:text history?:bool highlightClick?:bool endSnd?:bool

a:graphic = a:graphicData
a:graphicData uri:table = a:tbl
a:tbl = a:tblPr? a:tblGrid a:tr*
a:tblPr rtl?:bool firstRow?:bool firstCol?:bool lastRow?:bool lastCol?:bool bandRow?:bool bandCol?:bool = $fill? a:effectLst? a:tableStyleId?
a:tableStyleId
a:tblGrid = a:gridCol*
a:gridCol w:size
a:tr h:size = a:tc*
a:tc rowSpan?:span gridSpan?:span hMerge?:bool vMerge?:bool = a:txBody? a:tcPr?
a:tcPr marL?:int marR?:int marT?:int marB?:int vert?:$direction anchor?:$anchor anchorCtr?:bool horzOverflow?:overflow|clip = a:lnL? a:lnR? a:lnT? a:lnB? a:lnTlToBr? a:lnBlToTr? $fill?

a:tblStyle styleId:guid styleName:text = a:tblBg? a:wholeTbl? a:band1H? a:band2H? a:band1V? a:band2V? a:lastCol? a:firstCol? a:lastRow? a:seCell? a:swCell? a:firstRow? a:neCell? a:nwCell?
a:tblBg = (a:fill|a:fillRef)? (a:effect|a:effectRef)?
a:fill = $fill
a:effect = a:effectLst
a:wholeTbl = a:tcTxStyle? a:tcStyle?
a:tcTxStyle b?:on|off|def i?:on|off|def = (a:font|a:fontRef)? $color?
a:font = a:latin a:ea a:cs
a:tcStyle = a:tcBdr? (a:fill|a:fillRef)?
a:tcBdr = a:left? a:right? a:top? a:bottom? a:insideH? a:insideV? a:tl2br? a:tr2bl?
a:left = (a:ln|a:lnRef)

asvg:svgBlip r:embed:link
adec:decorative val:bool
ahyp:hlinkClr val:tx
`

/** Elements that have the rules of another one, whatever they stand in. */
export const ALIKE_ELEMENTS: Readonly<Record<string, string>> = {
  "a:ln": "a:uLn a:lnL a:lnR a:lnT a:lnB a:lnTlToBr a:lnBlToTr",
  "a:pPr":
    "a:defPPr a:lvl1pPr a:lvl2pPr a:lvl3pPr a:lvl4pPr a:lvl5pPr a:lvl6pPr a:lvl7pPr a:lvl8pPr a:lvl9pPr",
  "a:rPr": "a:defRPr a:endParaRPr",
  "a:hlinkClick": "a:hlinkHover a:hlinkMouseOver",
  "a:wholeTbl":
    "a:band1H a:band2H a:band1V a:band2V a:lastCol a:firstCol a:lastRow a:seCell a:swCell a:firstRow a:neCell a:nwCell",
  "a:left": "a:right a:top a:bottom a:insideH a:insideV a:tl2br a:tr2bl"
}

/** What "$" stands for in the rules. */
export const RULE_LISTS: Readonly<Record<string, string>> = {
  drawing: "(p:sp|p:grpSp|p:graphicFrame|p:cxnSp|p:pic)",
  color: "(a:scrgbClr|a:srgbClr|a:hslClr|a:sysClr|a:schemeClr)",
  shade:
    "(a:tint|a:shade|a:comp|a:inv|a:gray|a:alpha|a:alphaOff|a:alphaMod|a:hue|a:hueOff|a:hueMod|a:sat|a:satOff|a:satMod|a:lum|a:lumOff|a:lumMod|a:red|a:redOff|a:redMod|a:green|a:greenOff|a:greenMod|a:blue|a:blueOff|a:blueMod|a:gamma|a:invGamma)",
  fill: "(a:noFill|a:solidFill|a:gradFill|a:blipFill|a:pattFill|a:grpFill)",
  locks: "noGrp?:bool noSelect?:bool noChangeAspect?:bool noMove?:bool noResize?:bool",
  insets: "l?:percent t?:percent r?:percent b?:percent",
  line: "w?:lineWidth cap?:rnd|sq|flat cmpd?:sng|dbl|thickThin|thinThick|tri algn?:ctr|in",
  end: "type?:none|triangle|stealth|diamond|oval|arrow w?:sm|med|lg len?:sm|med|lg",
  font: "typeface:text panose?:panose pitchFamily?:byte charset?:byte",
  bevel:
    "w?:size h?:size prst?:relaxedInset|circle|slope|cross|angle|softRound|convex|coolSlant|divot|riblet|hardEdge|artDeco",
  ink: "clr|auto|gray|ltGray|invGray|grayWhite|blackGray|blackWhite|black|white|hidden",
  corner: "tl|t|tr|l|ctr|r|bl|b|br",
  anchor: "t|ctr|b|just|dist",
  direction: "horz|vert|vert270|wordArtVert|eaVert|mongolianVert|wordArtVertRtl",
  underline:
    "none|words|sng|dbl|heavy|dotted|dottedHeavy|dash|dashHeavy|dashLong|dashLongHeavy|dotDash|dotDashHeavy|dotDotDash|dotDotDashHeavy|wavy|wavyHeavy|wavyDbl",
  system:
    "scrollBar|background|activeCaption|inactiveCaption|menu|window|windowFrame|menuText|windowText|captionText|activeBorder|inactiveBorder|appWorkspace|highlight|highlightText|btnFace|btnShadow|grayText|btnText|inactiveCaptionText|btnHighlight|3dDkShadow|3dLight|infoText|infoBk|hotLight|gradientActiveCaption|gradientInactiveCaption|menuHighlight|menuBar",
  pattern:
    "pct5|pct10|pct20|pct25|pct30|pct40|pct50|pct60|pct70|pct75|pct80|pct90|horz|vert|ltHorz|ltVert|dkHorz|dkVert|narHorz|narVert|dashHorz|dashVert|cross|dnDiag|upDiag|ltDnDiag|ltUpDiag|dkDnDiag|dkUpDiag|wdDnDiag|wdUpDiag|dashDnDiag|dashUpDiag|diagCross|smCheck|lgCheck|smGrid|lgGrid|dotGrid|smConfetti|lgConfetti|horzBrick|diagBrick|solidDmnd|openDmnd|dotDmnd|plaid|sphere|weave|divot|shingle|wave|trellis|zigZag",
  camera:
    "legacyObliqueTopLeft|legacyObliqueTop|legacyObliqueTopRight|legacyObliqueLeft|legacyObliqueFront|legacyObliqueRight|legacyObliqueBottomLeft|legacyObliqueBottom|legacyObliqueBottomRight|legacyPerspectiveTopLeft|legacyPerspectiveTop|legacyPerspectiveTopRight|legacyPerspectiveLeft|legacyPerspectiveFront|legacyPerspectiveRight|legacyPerspectiveBottomLeft|legacyPerspectiveBottom|legacyPerspectiveBottomRight|orthographicFront|isometricTopUp|isometricTopDown|isometricBottomUp|isometricBottomDown|isometricLeftUp|isometricLeftDown|isometricRightUp|isometricRightDown|isometricOffAxis1Left|isometricOffAxis1Right|isometricOffAxis1Top|isometricOffAxis2Left|isometricOffAxis2Right|isometricOffAxis2Top|isometricOffAxis3Left|isometricOffAxis3Right|isometricOffAxis3Bottom|isometricOffAxis4Left|isometricOffAxis4Right|isometricOffAxis4Bottom|obliqueTopLeft|obliqueTop|obliqueTopRight|obliqueLeft|obliqueRight|obliqueBottomLeft|obliqueBottom|obliqueBottomRight|perspectiveFront|perspectiveLeft|perspectiveRight|perspectiveAbove|perspectiveBelow|perspectiveAboveLeftFacing|perspectiveAboveRightFacing|perspectiveContrastingLeftFacing|perspectiveContrastingRightFacing|perspectiveHeroicLeftFacing|perspectiveHeroicRightFacing|perspectiveHeroicExtremeLeftFacing|perspectiveHeroicExtremeRightFacing|perspectiveRelaxed|perspectiveRelaxedModerately",
  light:
    "legacyFlat1|legacyFlat2|legacyFlat3|legacyFlat4|legacyNormal1|legacyNormal2|legacyNormal3|legacyNormal4|legacyHarsh1|legacyHarsh2|legacyHarsh3|legacyHarsh4|threePt|balanced|soft|harsh|flood|contrasting|morning|sunrise|sunset|chilly|freezing|flat|twoPt|glow|brightRoom",
  material:
    "legacyMatte|legacyPlastic|legacyMetal|legacyWireframe|matte|plastic|metal|warmMatte|translucentPowder|powder|dkEdge|softEdge|clear|flat|softmetal",
  warp: "textNoShape|textPlain|textStop|textTriangle|textTriangleInverted|textChevron|textChevronInverted|textRingInside|textRingOutside|textArchUp|textArchDown|textCircle|textButton|textArchUpPour|textArchDownPour|textCirclePour|textButtonPour|textCurveUp|textCurveDown|textCanUp|textCanDown|textWave1|textWave2|textDoubleWave1|textWave4|textInflate|textDeflate|textInflateBottom|textDeflateBottom|textInflateTop|textDeflateTop|textDeflateInflate|textDeflateInflateDeflate|textFadeRight|textFadeLeft|textFadeUp|textFadeDown|textSlantUp|textSlantDown|textCascadeUp|textCascadeDown",
  numbers:
    "alphaLcParenBoth|alphaUcParenBoth|alphaLcParenR|alphaUcParenR|alphaLcPeriod|alphaUcPeriod|arabicParenBoth|arabicParenR|arabicPeriod|arabicPlain|romanLcParenBoth|romanUcParenBoth|romanLcParenR|romanUcParenR|romanLcPeriod|romanUcPeriod|circleNumDbPlain|circleNumWdBlackPlain|circleNumWdWhitePlain|arabicDbPeriod|arabicDbPlain|ea1ChsPeriod|ea1ChsPlain|ea1ChtPeriod|ea1ChtPlain|ea1JpnChsDbPeriod|ea1JpnKorPlain|ea1JpnKorPeriod|arabic1Minus|arabic2Minus|hebrew2Minus|thaiAlphaPeriod|thaiAlphaParenR|thaiAlphaParenBoth|thaiNumPeriod|thaiNumParenR|thaiNumParenBoth|hindiAlphaPeriod|hindiNumPeriod|hindiNumParenR|hindiAlpha1Period"
}
