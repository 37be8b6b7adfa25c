/*
 * Draws the footer: buttons on the left and right, free elements in the center and, when the
 * record has `infos`, a block about product and account. The content can also be handed to footer
 * ready-made, which then just adds the surrounding element; the standard content is built only
 * when that argument is left out.
 */
import { markup, type Markup } from '../markup.ts'
import type { FooterButton, FooterInfos } from '../pageRecord.ts'
import { attrs, textOf } from './attributes.ts'
import { defineTemplates } from './registry.ts'
import { tag, type TagRecord } from './tag.ts'

interface FooterRecord {
  leftButtons?: FooterButton[]
  rightButtons?: FooterButton[]
  center?: TagRecord[]
  infos?: FooterInfos
}

/**
 * The text serves as label and as title. attrs writes nothing for undefined members, so a button
 * without `id`, `name` or `click` simply lacks them.
 */
function button({ id, name, classes = '', title, click }: FooterButton, style?: string): Markup {
  const text = textOf(title)
  return markup`<button type="button"${attrs({ id, name, class: `btn32 ${classes}`, title: text, click, style })}>${text}</button>`
}

function information({ product, version, dataVersion, customerNumber, login, copyRight }: FooterInfos): Markup {
  // A missing part leaves no stray separator: customer number 12 without a login gives "12", not
  // "12 / ".
  const account = [customerNumber, login].filter(Boolean).join(' / ')
  const texts = [product, version, dataVersion, account].map((text) => text && markup`<span>${text}</span>`)
  return markup`<div id="footerInfos"><table role="presentation"><tr><td>${texts}</td><td>${copyRight}</td></tr></table></div>`
}

const standardContent = ({ leftButtons = [], rightButtons = [], center = [], infos }: FooterRecord): Markup =>
  markup`<div id="footerContent">
    <div id="footerLeftButtons">${leftButtons.map((record) => button(record, record.style))}</div>
    <div id="footerCenter">${center.map(tag)}</div>
    <div id="footerRightButtons">${rightButtons.map((record) => button(record))}</div>
  </div>${infos && information(infos)}`

export const footer = (record: FooterRecord, content = standardContent(record)): Markup =>
  markup`<div id="footer" role="contentinfo">${content}</div>`

defineTemplates({ footer })
