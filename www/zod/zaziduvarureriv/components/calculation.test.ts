/*
 * Plays keys through the calculator and compares the number in the display. Each key returns a new
 * calculation that the next one receives, so no state passes between the cases.
 */
import { expect, test } from 'vitest'
import { pressKey, startCalculation, valueOf, type CalculatorKey } from './calculation.ts'

/**
 * Keys are separated by spaces, so 10 is written "1 0". A start of null shows 0.
 */
const press = (start: number | null, keys: string, memory?: number) =>
  keys
    .split(' ')
    .reduce((calculation, key) => pressKey(calculation, key as CalculatorKey), startCalculation(start, memory))

// The long memory case: 5 is stored, 3 makes it 8, then 10 − 8 is 2, times 2 is 4.
test.each([
  ['works step by step, without precedence', null, '2 + 3 * 4 =', 20],
  ['goes on from the value of the input', 12.5, '* 2 =', 25],
  ['a digit replaces that value', 12.5, '7', 7],
  ['adds tenths exactly', null, '0 . 1 + 0 . 2 =', 0.3],
  ['corrects an operator', null, '8 + - 3 =', 5],
  ['takes a percentage of the first number', 200, '+ 1 0 %', 20],
  ['and adds it before the next operator', 200, '+ 1 0 % + 5 =', 225],
  ['a percentage as a factor', 200, '* 1 0 % =', 20],
  ['changes the sign while typing', null, '1 . sign 5 =', -1.5],
  ['types a negative number from zero', null, 'clear sign 4', -4],
  ['deletes digits down to zero', null, '1 2 backspace backspace backspace 5', 5],
  ['clears only the second number', null, '9 - 5 clear 4 =', 5],
  ['recalls the memory as second number', null, '5 memoryStore 3 memoryAdd 1 0 - memoryRecall * 2 =', 4],
  ['a second point is ignored', null, '1 . . 5', 1.5],
  ['a division by zero has no value', null, '1 / 0 =', Number.NaN],
  ['and is left behind by the next number', null, '1 / 0 = 6', 6],
])('%s', (_, start, keys, expected) => {
  // `toBe` takes NaN as equal to NaN, which the division by zero needs.
  expect(valueOf(press(start, keys))).toBe(expected)
})

// 7 plus NaN would be NaN, so the memory keeps its 7.
test('a division by zero leaves the memory as it is', () => {
  const { memory } = press(null, '1 / 0 = memoryAdd', 7)
  expect(valueOf(press(null, 'memoryRecall', memory))).toBe(7)
})
