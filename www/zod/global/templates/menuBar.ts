/*
 * Draws menus as nested lists of links, and a bar that holds up to two of them. An entry with a
 * submenu draws the entries of that submenu by calling itself, so menus may nest to any depth. A
 * `click` is spread into action, whose markup joins the attributes of the link.
 */
import { action } from '../actions.ts'
import { attribute, markup, type Markup } from '../markup.ts'
import type { MenuEntry, MenuRecord } from '../pageRecord.ts'
import { textOf } from './attributes.ts'
import { defineTemplates } from './registry.ts'

/** A submenu opens while its entry has the focus or the pointer. */
const entry = ({ id, label, click, isCurrent, submenu }: MenuEntry): Markup =>
  markup`<li${attribute('data-submenu-id', submenu?.id)}><a id="${id}" href="#" tabindex="0"${attribute(
    'aria-current',
    isCurrent && 'page',
  )}${click && action(...click)}><span class="menuBarItemLabelItemLabel">${textOf(label)}</span></a>${
    submenu && markup`<ul id="${submenu.id}" class="submenu">${submenu.entries.map(entry)}</ul>`
  }</li>`

export const menu = ({ id, label, entries }: MenuRecord): Markup =>
  markup`<nav${attribute('aria-label', label && textOf(label))}><ul id="${id}">${entries.map(entry)}</ul></nav>`

/**
 * Both wrapping elements are drawn even when their menu is missing, so `mainMenu` and `rightMenu`
 * can be found in the bar in any case.
 */
export const menuBar = ({ mainMenu, rightMenu }: { mainMenu?: MenuRecord; rightMenu?: MenuRecord }): Markup =>
  markup`<div id="menuBarTop">
    <div id="mainMenu">${mainMenu && menu(mainMenu)}</div>
    <div id="rightMenu">${rightMenu && menu(rightMenu)}<div class="ZAVThrobber" hidden></div><div class="ZAVThrobberInactive"></div></div>
  </div>`

defineTemplates({ menu, menuBar })
