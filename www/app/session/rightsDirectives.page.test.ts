/*
 * Mounts a button with one directive at a time and reads from the page whether it is free, hidden
 * or disabled. The rights come from one fixed user, so the cases differ only in the directive, its
 * value and the button's attributes.
 */
import { expect, test } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref, resolveDirective, withDirectives } from 'vue'
import { rightsDirectives } from './rightsDirectives.ts'
import { UserPermissions } from './userPermissions.ts'

const user = { id: '1', pages: ['vehicle'], permissions: ['a'], modules: ['m'], options: { on: true } }
const stored = {
  getUser: () => user,
  getUserServices: () => ({}),
  getUserFeatures: () => ({}),
  getOptions: () => user.options,
}

/** A button with the directive and these attributes; gives it back with a function to change the directive's value. */
function mount(name: string, start: string, attributes: Record<string, string> = {}) {
  const value = ref(start)
  const host = document.createElement('div')
  const app = createApp(
    defineComponent({
      render: () => withDirectives(h('button', attributes), [[resolveDirective(name)!, value.value]]),
    }),
  )
  // Registered before mounting, because `resolveDirective` finds them by name during rendering.
  for (const [key, directive] of Object.entries(rightsDirectives(stored, new UserPermissions(stored))))
    app.directive(key, directive)
  app.mount(host)
  const button = host.querySelector('button')!
  const state = () => (button.style.display === 'none' ? 'hidden' : button.disabled ? 'disabled' : 'free')
  // Vue renders later, so the caller has to await the tick before reading the state.
  return { state, set: (next: string) => ((value.value = next), nextTick()) }
}

const optionOr = { 'user-has-option-or': 'true' }
const disable = { 'user-no-option-operation': 'DISABLE' }

// The user has 'a' but not 'b', and 'on' but not 'off'. So 'on:not off:not' gives false and true:
// hidden when both must match, free when one is enough.
test.each([
  ['user-allowed-page', 'vehicle', {}, 'free'],
  ['user-allowed-page', 'media', {}, 'hidden'],
  ['user-has-module', 'x', {}, 'hidden'],
  ['user-has-permission', 'a b', {}, 'hidden'],
  ['user-has-permission', 'a b', { 'user-has-permission-or': 'true' }, 'free'],
  ['user-has-permission', 'b', { 'user-no-permission-operation': 'DISABLE' }, 'disabled'],
  ['user-has-option', 'on off:not', {}, 'free'],
  ['user-has-option', 'on:not off:not', {}, 'hidden'],
  ['user-has-option', 'on:not off:not', optionOr, 'free'],
  ['user-has-option', 'off', disable, 'disabled'],
])('%s "%s" %o', (name, value, attributes, expected) => {
  expect(mount(name, value, attributes).state()).toBe(expected)
})

test('a changed value is checked again', async () => {
  // Starts disabled, as the table's last case shows.
  const button = mount('user-has-option', 'off', disable)
  await button.set('on')
  expect(button.state()).toBe('free')
})
