import german from 'virtual:texts/de'
import english from 'virtual:texts/en'
import type { Component } from 'vue'
import { createMemoryHistory, createRouter, type RouteRecordRaw } from 'vue-router'
import { memoryOfflineDevice, type MemoryOfflineDevice } from '../offline/testing/memoryDevice.ts'
import type { Platform } from '../services.ts'
import { StorageService, type DeviceStorage } from '../shell/storageService.ts'
import { createTranslation, type Language, type Translation } from '../shell/translation.ts'
import { memoryStore } from './memoryStore.ts'
import { TestDialogs } from './testDialogs.ts'

export interface DeviceOptions {
  language?: Language
  /** What the device has kept from earlier. */
  stored?: DeviceStorage
  /** The files of an earlier app, for a restart. */
  offlineDevice?: MemoryOfflineDevice
}

export const testTranslation = (language: Language = 'en'): Translation =>
  createTranslation(language, language === 'de' ? german : english)

export const blankPage: Component = { render: () => null }

/** All that a test replaces of the app: a store and a router in memory, and dialogs that the test answers. */
export function testPlatform(
  routes: RouteRecordRaw[],
  { language, stored, offlineDevice = memoryOfflineDevice() }: DeviceOptions = {},
) {
  const storage = new StorageService(memoryStore())
  Object.assign(storage.getStorage(), stored)
  const translation = testTranslation(language)
  const router = createRouter({ history: createMemoryHistory(), routes })
  return { storage, router, translation, offlineDevice, dialogs: new TestDialogs(translation) } satisfies Platform
}
