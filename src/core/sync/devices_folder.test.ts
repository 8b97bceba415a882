/*
 * Runs the three-device tests with a folder as the sync location.
 */
import { defineDeviceTests } from './test_three_devices.ts'

defineDeviceTests('folder')
