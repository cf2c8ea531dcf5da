#!/bin/sh
# Writes the home's template file: some of its 32 by 24 blocks show variant 1. All numbers are below 256.
number() { printf "\\$(printf %o "$1")\\0\\0\\0"; }
count=60
{
    number 0
    number $count
    for k in $(seq $count); do
        number $((k * k * 7 % 61 % 32))
        number $((k * 11 % 24))
        number 1
    done
} > "$1"
