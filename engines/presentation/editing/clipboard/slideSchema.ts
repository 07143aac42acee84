/** What may stand in a slide that somebody pastes, besides drawings. No sound, no film and no program. */
export const SLIDE_RULES = `
p:sld showMasterSp?:bool showMasterPhAnim?:bool show?:bool = p:cSld p:clrMapOvr? (p:transition|mc:AlternateContent)? p:timing?
p:cSld name?:text = p:bg? p:spTree
p:bg bwMode?:$ink = (p:bgPr|p:bgRef)
p:bgPr shadeToTitle?:bool = $fill a:effectLst?
p:bgRef idx:styleIndex = $color?
p:spTree = p:nvGrpSpPr p:grpSpPr $drawing*
p:clrMapOvr = (a:masterClrMapping|a:overrideClrMapping)
a:masterClrMapping
a:overrideClrMapping bg1:$slot tx1:$slot bg2:$slot tx2:$slot accent1:$slot accent2:$slot accent3:$slot accent4:$slot accent5:$slot accent6:$slot hlink:$slot folHlink:$slot

mc:AlternateContent = mc:Choice mc:Fallback
mc:Choice Requires:p14|p15|p159 = p:transition>newTransition
mc:Fallback = p:transition?
p:transition $pace = (p:blinds|p:checker|p:circle|p:dissolve|p:comb|p:cover|p:cut|p:diamond|p:fade|p:newsflash|p:plus|p:pull|p:push|p:random|p:randomBar|p:split|p:strips|p:wedge|p:wheel|p:wipe|p:zoom)?
newTransition $pace p14:dur?:time = (p:blinds|p:checker|p:circle|p:dissolve|p:comb|p:cover|p:cut|p:diamond|p:fade|p:newsflash|p:plus|p:pull|p:push|p:random|p:randomBar|p:split|p:strips|p:wedge|p:wheel|p:wipe|p:zoom|p14:vortex|p14:switch|p14:flip|p14:ripple|p14:honeycomb|p14:prism|p14:doors|p14:window|p14:ferris|p14:gallery|p14:conveyor|p14:pan|p14:glitter|p14:warp|p14:flythrough|p14:flash|p14:shred|p14:reveal|p14:wheelReverse|p15:prstTrans|p159:morph)?
p:blinds dir?:horz|vert
p:checker dir?:horz|vert
p:circle
p:dissolve
p:comb dir?:horz|vert
p:cover dir?:l|u|r|d|lu|ru|ld|rd
p:cut thruBlk?:bool
p:diamond
p:fade thruBlk?:bool
p:newsflash
p:plus
p:pull dir?:l|u|r|d|lu|ru|ld|rd
p:push dir?:l|u|r|d
p:random
p:randomBar dir?:horz|vert
p:split orient?:horz|vert dir?:in|out
p:strips dir?:lu|ru|ld|rd
p:wedge
p:wheel spokes?:positiveInt
p:wipe dir?:l|u|r|d
p:zoom dir?:in|out
p14:vortex dir?:l|u|r|d
p14:switch dir?:l|r
p14:flip dir?:l|r
p14:ripple dir?:center|lu|ru|ld|rd
p14:honeycomb
p14:prism dir?:l|u|r|d isContent?:bool isInverted?:bool
p14:doors dir?:horz|vert
p14:window dir?:horz|vert
p14:ferris dir?:l|r
p14:gallery dir?:l|r
p14:conveyor dir?:l|r
p14:pan dir?:l|u|r|d
p14:glitter dir?:l|u|r|d pattern?:diamond|hexagon
p14:warp dir?:in|out
p14:flythrough dir?:in|out hasBounce?:bool
p14:flash
p14:shred pattern?:strip|rectangle dir?:in|out
p14:reveal thruBlk?:bool dir?:l|r
p14:wheelReverse spokes?:positiveInt
p15:prstTrans prst:fallOver|drape|curtains|wind|prestige|fracture|crush|peelOff|pageCurlDouble|pageCurlSingle|airplane|origami invX?:bool invY?:bool
p159:morph option?:byObject|byWord|byChar

p:timing = p:tnLst? p:bldLst?
p:tnLst = $step $step*
p:childTnLst = $step $step*
p:subTnLst = $step $step*
p:par = p:cTn
p:excl = p:cTn
p:seq concurrent?:bool prevAc?:none|skipTimed nextAc?:none|seek = p:cTn p:prevCondLst? p:nextCondLst?
p:cTn id?:id presetID?:int presetClass?:entr|exit|emph|path|verb|mediacall presetSubtype?:int dur?:time repeatCount?:time repeatDur?:time spd?:percent accel?:share decel?:share autoRev?:bool restart?:always|whenNotActive|never fill?:remove|freeze|hold|transition syncBehavior?:canSlip|locked tmFilter?:text evtFilter?:text display?:bool masterRel?:sameClick|lastClick|nextClick bldLvl?:int grpId?:id afterEffect?:bool nodeType?:clickEffect|withEffect|afterEffect|mainSeq|interactiveSeq|clickPar|withGroup|afterGroup|tmRoot nodePh?:bool = p:stCondLst? p:endCondLst? p:endSync? p:iterate? p:childTnLst? p:subTnLst?
p:stCondLst = p:cond p:cond*
p:endCondLst = p:cond p:cond*
p:prevCondLst = p:cond p:cond*
p:nextCondLst = p:cond p:cond*
p:cond $condition
p:endSync $condition
p:tn val:id
p:rtn val:first|last|all
p:tgtEl = (p:sldTgt|p:spTgt)
p:sldTgt
p:spTgt spid:id = (p:bg>nothing|p:txEl)?
nothing
p:txEl = (p:charRg|p:pRg)?
p:charRg st:id end:id
p:pRg st:id end:id
p:iterate type?:el|wd|lt backwards?:bool = (p:tmAbs|p:tmPct)
p:tmAbs val:time
p:tmPct val:positivePercent
p:cBhvr additive?:base|sum|repl|mult|none accumulate?:none|always xfrmType?:pt|img from?:text to?:text by?:text rctx?:text override?:normal|childStyle = p:cTn p:tgtEl p:attrNameLst?
p:attrNameLst = p:attrName p:attrName*
p:attrName
p:set = p:cBhvr p:to?
p:to = $value
p:boolVal val:bool
p:intVal val:int
p:fltVal val:decimal
p:strVal val:text
p:clrVal = $color
p:anim by?:text from?:text to?:text calcmode?:discrete|lin|fmla valueType?:str|num|clr = p:cBhvr p:tavLst?
p:tavLst = p:tav*
p:tav tm?:share fmla?:text = p:val?
p:val = $value
p:animClr clrSpc?:rgb|hsl dir?:cw|ccw = p:cBhvr p:by>colorChange? p:from>colorValue? p:to>colorValue?
colorChange = (p:rgb|p:hsl)
colorValue = $color
p:rgb r:percent g:percent b:percent
p:hsl h:int s:percent l:percent
p:animEffect transition?:in|out|none filter?:text prLst?:text = p:cBhvr p:progress?
p:progress = $value
p:animMotion origin?:parent|layout path?:text pathEditMode?:relative|fixed rAng?:int ptsTypes?:text = p:cBhvr p:by>point? p:from>point? p:to>point? p:rCtr>point?
p:animRot by?:int from?:int to?:int = p:cBhvr
p:animScale zoomContents?:bool = p:cBhvr p:by>point? p:from>point? p:to>point?
point x:percent y:percent
p:bldLst = p:bldP*
p:bldP spid:id grpId:id uiExpand?:bool build?:allAtOnce|p|cust|whole bldLvl?:id animBg?:bool autoUpdateAnimBg?:bool rev?:bool advAuto?:time
`

/** What "$" stands for in these rules, besides what drawings have. */
export const SLIDE_LISTS: Readonly<Record<string, string>> = {
  slot: "dk1|lt1|dk2|lt2|accent1|accent2|accent3|accent4|accent5|accent6|hlink|folHlink",
  pace: "spd?:slow|med|fast advClick?:bool advTm?:positiveInt",
  step: "(p:par|p:seq|p:excl|p:anim|p:animClr|p:animEffect|p:animMotion|p:animRot|p:animScale|p:set)",
  condition:
    "evt?:onBegin|onEnd|begin|end|onClick|onDblClick|onMouseOver|onMouseOut|onNext|onPrev|onStopAudio delay?:time = (p:tgtEl|p:tn|p:rtn)?",
  value: "(p:boolVal|p:intVal|p:fltVal|p:strVal|p:clrVal)"
}
